using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Motion;

/// <summary>A view that the main camera can take: pose and lens without a picture of its own. The one switched on last is shown.</summary>
public sealed class VirtualCamera : Component
{
    /// <summary>Of the windows for which views are composed.</summary>
    private const float WideAspect = 16f / 9;

    private static readonly List<VirtualCamera> s_active = [];

    static VirtualCamera() => FrameLoop.Resetting += s_active.Clear;

    /// <summary>The one that the main camera follows or blends to.</summary>
    public static VirtualCamera? Live => s_active.Count == 0 ? null : s_active[^1];

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>In a narrower window it shows as much to the sides as in a wide one, and more above and below: no car is cut off.</summary>
    public bool KeepsWidth { get; set; }

    /// <summary>Metres.</summary>
    public float Near { get; set; } = 0.15f;

    /// <summary>Metres.</summary>
    public float Far { get; set; } = 12_000;

    /// <summary>What nothing may hide from it.</summary>
    public Subject? Subject { get; set; }

    /// <param name="aspect">Width by height of the picture.</param>
    internal float FieldOfViewIn(float aspect) => KeepsWidth ? KeepWidth(FieldOfView, aspect) : FieldOfView;

    internal static float KeepWidth(float fieldOfView, float aspect) => aspect < WideAspect
        ? 2 * MathF.Atan(MathF.Tan(fieldOfView * MathEx.DegreesToRadians / 2) * WideAspect / aspect) / MathEx.DegreesToRadians
        : fieldOfView;

    protected override void OnEnabled()
    {
        CameraBrain.Install();
        s_active.Add(this);
    }

    protected override void OnDisabled() => s_active.Remove(this);
}
