using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay.UI;

/// <summary>How one picture goes over into the next: what covers it, what uncovers it, and how long that takes.</summary>
public sealed class TransitionSettings : DataAsset
{
    /// <summary>Effects of the interface that take their colour from "_Color".</summary>
    public Material? multiplyColorMaterial { get; set; }

    public Material? addColorMaterial { get; set; }

    /// <summary>The size that what covers was made for; it is shown as large as that fits.</summary>
    public Vector2 referenceResolution { get; set; } = new(1920, 1080);

    public ColorTintMode colorTintMode { get; set; }

    public Colour colorTint { get; set; } = Colour.White;

    public bool blockRaycasts { get; set; } = true;

    /// <summary>No tint.</summary>
    public bool isCutoutTransition { get; set; }

    public float transitionSpeed { get; set; } = 1;

    /// <summary>A faster way in is a shorter one.</summary>
    public bool autoAdjustTransitionTime { get; set; } = true;

    public bool flipX { get; set; }

    public bool flipY { get; set; }

    /// <summary>Seconds until all is covered.</summary>
    public float transitionTime { get; set; } = 1.5f;

    /// <summary>Seconds from then to the end.</summary>
    public float destroyTime { get; set; } = 3;

    /// <summary>Locations of templates.</summary>
    public string transitionIn { get; set; } = "";

    public string transitionOut { get; set; } = "";

    public Vector3 Scale => new(flipX ? -1 : 1, flipY ? -1 : 1, 1);
}
