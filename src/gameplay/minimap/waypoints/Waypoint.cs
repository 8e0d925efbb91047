using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Leads players to the thing on the same object. It asks for a marker until a display makes it one, and keeps its size and height right.</summary>
public class Waypoint : Component
{
    [Transient]
    public InteractItem? InteractItem { get; set; }

    /// <summary>What the marker is a copy of; without it there is none.</summary>
    public SceneObject? Prefab { get; set; }

    public WaypointConfig Config { get; set; } = new();

    /// <summary>Degrees by which the marked point lies above the thing, however far that is.</summary>
    public float VerticalViewAngle { get; set; } = 30;

    /// <summary>None until a display has made it.</summary>
    [Transient]
    public WaypointUI? UI { get; set; }

    /// <summary>What the marker tells has changed.</summary>
    public virtual void UpdateWaypointUIInfo()
    {
        if (TryGetUI(out WaypointUI? marker))
        {
            marker.SetInfo();
        }
    }

    /// <param name="metres">To the camera.</param>
    protected void CalculateUISize(float metres)
    {
        float far = Config.UnlimitedDistance ? Config.UnlimitedMaxDistance : Config.MaxDistance;
        float nearness = far == Config.MinDistance ? 0 : MathEx.Clamp01((metres - far) / (Config.MinDistance - far));
        Config.Size = Config.SizeOffset + MathEx.Lerp(Config.FarSize, Config.CloseSize, nearness);
    }

    protected bool TryGetUI([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out WaypointUI? marker)
    {
        if (!UI)
        {
            Kernel.Event.Invoke(GameplayEvent.CREATE_WAYPOINT_UI, this);
        }

        marker = UI ? UI : null;
        return marker is not null;
    }

    protected override void OnFrame()
    {
        if (!TryMeasure(out float metres))
        {
            return;
        }

        Config.PositionOffset = Config.PositionOffset with { Y = MathF.Max(Config.MinYOffset, metres * MathF.Tan(VerticalViewAngle * MathEx.DegreesToRadians)) };
        CalculateUISize(metres);
        if (!UI)
        {
            UpdateWaypointUIInfo();
        }
    }

    /// <summary>Metres to the camera on the map; false while there is no camera.</summary>
    protected bool TryMeasure(out float metres)
    {
        Camera? camera = Camera.Main;
        metres = camera is null ? 0 : Vectors.Flat(Transform.Position - camera.Transform.Position).Length();
        return camera is not null;
    }

    protected override void OnEnabled() => Show(true);

    protected override void OnDisabled() => Show(false);

    protected override void OnDestroyed() => Kernel.Event.Invoke(GameplayEvent.DESTROY_WAYPOINT_UI, this);

    private void Show(bool isShown)
    {
        if (UI)
        {
            UI.SceneObject.SetActive(isShown);
        }
    }
}
