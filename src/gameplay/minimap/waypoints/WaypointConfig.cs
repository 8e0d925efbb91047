using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How a waypoint shows on the screen. Each waypoint has its own; sizes and the height over the thing follow the distance.</summary>
[ContentRecord]
public sealed class WaypointConfig
{
    public WaypointType Type { get; set; }

    /// <summary>From the thing to the marked point, in metres.</summary>
    public Vector3 PositionOffset { get; set; }

    /// <summary>Metres by which the marked point lies higher at least.</summary>
    public float MinYOffset { get; set; }

    /// <summary>What stays free at the screen's edges: left, right, top, bottom.</summary>
    public Vector4 UIOffsetLeftRightTopBottom { get; set; } = new(25);

    /// <summary>Seen however far it is.</summary>
    public bool UnlimitedDistance { get; set; } = true;

    /// <summary>Metres from which on it gets no smaller, where no distance hides it.</summary>
    public float UnlimitedMaxDistance { get; set; } = 1000;

    // Metres between which it shrinks; beyond the second it fades.
    public float MinDistance { get; set; }

    public float MaxDistance { get; set; } = 100;

    /// <summary>Metres beyond the greatest distance within which it fades.</summary>
    public float MaxDisFadingTime { get; set; }

    /// <summary>Metres within which it is gone, since one sees the thing itself; 0: never.</summary>
    public float HideWhenCloseDistance { get; set; }

    /// <summary>Metres within which it comes back.</summary>
    public float HideFadingSmoothing { get; set; }

    public int SizeMultiplier { get; set; } = 1;

    public float SizeOffset { get; set; } = 0.5f;

    public float FarSize { get; set; } = 0.5f;

    public float CloseSize { get; set; } = 1;

    /// <summary>Moves what is seen against the marked point.</summary>
    public Vector2 OnScreenPositionOffset { get; set; }

    public bool HideOffScreen { get; set; }

    public bool ShowDistanceOnScreen { get; set; } = true;

    public bool ShowDistanceOffScreen { get; set; }

    /// <summary>It points down at the thing while that is in the picture.</summary>
    public bool ShowArrow { get; set; } = true;

    /// <summary>As the distance makes it.</summary>
    [Transient]
    public float Size { get; set; } = 1;
}
