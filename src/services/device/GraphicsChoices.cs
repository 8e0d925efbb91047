using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>What the graphics settings ask of cars, cameras and effects, whose code lies above this folder and listens here.</summary>
public static class GraphicsChoices
{
    /// <summary>Always off outside matches, whatever the player chose.</summary>
    public static GraphicsChoice<RadialBlur> RadialBlur { get; } = new(LogicDefines.Enums.RadialBlur.Disable);

    /// <summary>False switches the poison circle's effect off; true leaves it to the match.</summary>
    public static GraphicsChoice<bool> PoisonCircle { get; } = new(true);

    public static GraphicsChoice<DynamicCamera> DynamicCamera { get; } = new(LogicDefines.Enums.DynamicCamera.Enable);

    /// <summary>Whose cars show dust, smoke and flames.</summary>
    public static GraphicsChoice<VehicleVFX> VehicleVFX { get; } = new(LogicDefines.Enums.VehicleVFX.All_Player);

    public static GraphicsChoice<int> LodBias { get; } = new(0);

    public static GraphicsChoice<float> LodScale { get; } = new(1);

    public static GraphicsChoice<(bool IsEnabled, float Length)> TireTracks { get; } = new((true, 0));

    /// <summary>Marks moving things, so that smoothing over several frames leaves no ghosts.</summary>
    public static GraphicsChoice<bool> TaaGhostingFix { get; } = new(false);
}
