using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A place for a car on a land, which carries no weight by itself. Wherever somebody moves it in the scene, it lies on the ground.</summary>
public sealed class CarStand : Component
{
    /// <summary>Metres from the middle at which the slope is measured.</summary>
    private const float HalfCar = 1.6f;

    private const float Thickness = 0.5f;

    public Land? Land { get; set; }

    protected override void OnCreated()
    {
        if (Land is not { } land)
        {
            return;
        }

        Vector3 middle = Transform.Position;
        Vector3 ahead = Transform.Forward with { Y = 0 };
        Vector3 forward = On(middle + (HalfCar * ahead)) - On(middle - (HalfCar * ahead));
        Vector3 aside = Vector3.Cross(Vector3.UnitY, ahead);
        Vector3 right = On(middle + (HalfCar * aside)) - On(middle - (HalfCar * aside));
        Transform.SetPose(On(middle), Rotations.LookRotation(forward, Vector3.Cross(forward, right)));

        SceneObject plate = SceneObject.AddChild("Plate");
        plate.Layer = Layers.Ground;
        plate.Transform.LocalPosition = new Vector3(0, -Thickness / 2, 0);
        BoxCollider ground = plate.AddComponent<BoxCollider>();
        ground.Size = new Vector3(6, Thickness, 8);

        Vector3 On(Vector3 place) => place with { Y = land.SurfaceAt(place.X, place.Z) };
    }
}
