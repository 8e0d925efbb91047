using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Stage.Scenes;

/// <summary>What stands behind the hall's interface: a car on a dune in the evening, slowly circled by the camera.</summary>
public sealed class HallWorld : Component
{
    private static readonly Vector2 s_place = new(22, 288);

    private SceneObject _eye = null!;
    private Vector3 _middle;
    private float _turn = 196;

    protected override void OnStarted()
    {
        Land land = Assets.Load<Land>("lands/Desert")!;
        StageLand.Add(land, new Vector3(14, 150, 0));
        StageCar.Create("meshes/car/Rover", land).Park(s_place, 80);
        _middle = new Vector3(s_place.X, land.HeightAt(s_place.X, s_place.Y) + 1.2f, s_place.Y);
        _eye = new SceneObject("Camera") { Tag = "MainCamera" };
        _eye.AddComponent<Camera>().FieldOfView = 32;
    }

    protected override void OnLateFrame()
    {
        _turn += Clock.UnscaledDeltaTime * 0.6f;
        (float sin, float cos) = MathF.SinCos(_turn * MathF.PI / 180);
        _eye.Transform.Position = _middle + new Vector3(sin * 10.5f, 0.9f, cos * 10.5f);

        // The car stands left of the middle: the card takes the right.
        Vector3 aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, _middle - _eye.Transform.Position));
        _eye.Transform.LookAt(_middle + (aside * 1.5f) - new Vector3(0, 0.15f, 0));
    }
}
