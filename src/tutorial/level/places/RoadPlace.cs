using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>Stands on a road, or beside it, and looks along it: what lies there stays there when the land is changed.</summary>
public sealed class RoadPlace : Component
{
    /// <summary>As the land names it.</summary>
    public string Road = "";

    /// <summary>Metres from the road's beginning.</summary>
    public float Along;

    /// <summary>Metres to the right of its middle.</summary>
    public float Aside;

    /// <summary>Metres above the ground.</summary>
    public float Height;

    /// <summary>Looks back to the road's beginning.</summary>
    public bool IsBackward;
}
