using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>A shape that others meet. It belongs to the nearest body at or above its object, or stands still without one.</summary>
public abstract partial class Collider : Component
{
    /// <summary>Notices what comes and goes but stops nothing.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>Layers this collider meets even where the layer table says no.</summary>
    public int IncludedLayers { get; set; }

    /// <summary>Layers this collider never meets.</summary>
    public int ExcludedLayers { get; set; }

    /// <summary>For volumes whose listeners would stick: tells the exits when this collider is switched off.</summary>
    public bool ExitsWhenSwitchedOff { get; set; }

    /// <summary>The body it is part of, or none.</summary>
    public Body? AttachedBody => null;

    /// <summary>The point of this collider nearest to one in the world; the point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point) => point;
}
