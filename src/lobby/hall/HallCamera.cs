using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Circles the own car slowly, with the evening behind it.</summary>
public sealed class HallCamera : Component
{
    private const float FieldOfView = 32;
    private const float Distance = 10.5f;
    private const float DegreesPerSecond = 0.6f;

    private Vector3 _middle;
    private float _turn = 196;

    public Land? Land { get; set; }

    protected override void OnEnabled()
    {
        if (Land is null || SceneObject.Find("OneCarPosition") is not { } stand)
        {
            return;
        }

        // The stand lies on the land, wherever somebody moves it in the scene.
        Vector3 place = stand.Transform.Position;
        stand.Transform.Position = place with { Y = Land.SurfaceAt(place.X, place.Z) };
        _middle = stand.Transform.Position + new Vector3(0, 1.2f, 0);
        Camera eye = GetComponent<Camera>() ?? SceneObject.AddComponent<Camera>();
        eye.FieldOfView = FieldOfView;
        SceneObject.Tag = "MainCamera";
    }

    protected override void OnLateFrame()
    {
        _turn += Clock.UnscaledDeltaTime * DegreesPerSecond;
        (float sin, float cos) = MathF.SinCos(_turn * MathF.PI / 180);
        Transform.Position = _middle + new Vector3(sin * Distance, 0.9f, cos * Distance);

        // The car stands left of the middle: the buttons take the right.
        Vector3 aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, _middle - Transform.Position));
        Transform.LookAt(_middle + (aside * 1.5f) - new Vector3(0, 0.15f, 0));
    }
}
