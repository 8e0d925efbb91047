using Tovan.Engine.Picture;

namespace Tovan.Core;

/// <summary>Shadow switches of the quality level that holds at the moment; each level keeps its own.</summary>
public static class GraphicsBullshit
{
    private const int SoftTaps = 4;

    public static bool MainLightCastShadows
    {
        get => Quality.Current.HasShadows;
        set => Quality.Current = Quality.Current with { HasShadows = value };
    }

    /// <summary>Pixels along a side of the shadow map.</summary>
    public static int MainLightShadowResolution
    {
        get => Quality.Current.ShadowSize;
        set => Quality.Current = Quality.Current with { ShadowSize = value };
    }

    /// <summary>Where fine shadows give way to coarse ones, as a part of the way to the last of them.</summary>
    public static float Cascade2Split
    {
        get => Quality.Current.ShadowSplit;
        set => Quality.Current = Quality.Current with { ShadowSplit = Math.Clamp(value, 0.05f, 1) };
    }

    public static bool SoftShadowsEnabled
    {
        get => Quality.Current.ShadowTaps > 1;
        set => Quality.Current = Quality.Current with { ShadowTaps = value ? SoftTaps : 1 };
    }
}
