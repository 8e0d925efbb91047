using Tovan.Engine;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Stands on a land, wherever somebody moves it in the scene. Its own height counts from the ground.</summary>
public sealed class OnLand : Component
{
    public Land? Land { get; set; }

    protected override void OnCreated()
    {
        if (Land is { } land)
        {
            Transform.Position += land.SurfaceAt(Transform.Position.X, Transform.Position.Z) * System.Numerics.Vector3.UnitY;
        }
    }
}
