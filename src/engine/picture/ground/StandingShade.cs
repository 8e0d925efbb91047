using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>The shadow on the ground of a thing that stands alone, such as a house or a palm, wherever there is no shadow map.</summary>
public sealed class StandingShade : Component
{
    private static readonly List<StandingShade> s_all = [];

    private Instance _foot;
    private int _poseVersion = -1;

    /// <summary>Metres from its middle to where it leaves the ground.</summary>
    public float FootRadius { get; set; } = 0.3f;

    /// <summary>Metres; half the width of what throws the shadow.</summary>
    public float Radius { get; set; } = 1;

    /// <summary>Metres.</summary>
    public float Height { get; set; } = 3;

    internal static void GatherAll(SceneView view, DrawQueue queue)
    {
        if (GroundRenderer.Current is not { Land: not null } ground || !ground)
        {
            return;
        }

        foreach (StandingShade shade in s_all)
        {
            if ((view.LayerMask & (1 << shade.SceneObject.Layer)) != 0)
            {
                shade.Gather(view, queue, ground);
            }
        }
    }

    protected override void OnEnabled() => s_all.Add(this);

    protected override void OnDisabled() => s_all.Remove(this);

    private void Gather(SceneView view, DrawQueue queue, GroundRenderer ground)
    {
        ref readonly Matrix4x4 pose = ref Transform.LocalToWorld;
        if (_poseVersion != Transform.Version)
        {
            _poseVersion = Transform.Version;
            Vector3 scale = Transform.LossyScale;
            float wide = MathF.Max(scale.X, scale.Z);
            _foot = ScatterFeet.Make(ground.Land!, pose.Translation, FootRadius * wide, Radius * wide, Height * scale.Y, ground.SunReach(pose.Translation));
        }

        if (ScatterFeet.IsLargeEnough(_foot, view) && view.Sees(_foot.Position, _foot.Tint.Z))
        {
            ScatterFeet.Add(_foot, queue);
        }
    }
}
