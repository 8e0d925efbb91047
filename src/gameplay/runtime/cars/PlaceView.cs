using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Rises from where the camera is and goes slowly round a place, with the horizon behind it: for moments in which nobody drives before the player's eyes.</summary>
public sealed class PlaceView : Component
{
    /// <summary>Metres from a place in the open, and above it.</summary>
    private static readonly Vector2 s_low = new(15, 4.5f);

    /// <summary>Over the roofs of a town.</summary>
    private static readonly Vector2 s_high = new(30, 17);

    /// <summary>Degrees from the place up to the middle of the picture: sand alone is nothing to look at.</summary>
    private const float OverPlace = 11;

    private const float DegreesPerSecond = 5;
    private const float RiseSeconds = 5;

    /// <summary>Metres that the eye keeps above the ground.</summary>
    private const float Clearance = 2;

    private static readonly int s_solid = Layers.Mask("Ground", "Building", "EnvironmentItem");

    private Vector3 _place;
    private Vector3 _from;
    private Vector2 _orbit;
    private float _turn;
    private float _seconds;

    /// <summary>The main camera shows it until its object is destroyed.</summary>
    /// <param name="owner">Takes it along when he goes.</param>
    /// <param name="rises">Else it begins high up.</param>
    public static PlaceView Begin(SceneObject owner, Vector3 place, bool rises = true)
    {
        SceneObject made = owner.AddChild(nameof(PlaceView));
        PlaceView view = made.AddComponent<PlaceView>();
        Vector3 eye = Camera.Main is { } camera ? camera.Transform.Position : place;
        view._orbit = IsOpen(place) ? s_low : s_high;
        if (Vector3.Distance(eye, place) > s_high.X * 3)
        {
            // The camera is still elsewhere: whoever comes back into a match has seen nothing of it yet.
            eye = place + new Vector3(0, view._orbit.Y, -view._orbit.X);
        }

        Vector3 way = eye - place;
        (view._place, view._from, view._seconds) = (place, way, rises ? 0 : RiseSeconds);
        view._turn = MathF.Atan2(way.X, way.Z);
        view.OnLateFrame();
        VirtualCamera lens = made.AddComponent<VirtualCamera>();
        lens.FieldOfView = 56;

        // On the way up it may come through a house. What lies below the place stays whole.
        lens.Subject = new Subject(place + Vector3.UnitY, 1);
        return view;
    }

    protected override void OnLateFrame()
    {
        _seconds += Clock.DeltaTime;
        float risen = MathEx.Clamp01(_seconds / RiseSeconds);
        risen = risen * risen * (3 - (2 * risen));
        (float sine, float cosine) = MathF.SinCos(_turn + (_seconds * DegreesPerSecond * MathEx.DegreesToRadians));
        float radius = MathEx.Lerp(Vectors.Flat(_from).Length(), _orbit.X, risen);
        Vector3 eye = _place + new Vector3(sine * radius, MathEx.Lerp(_from.Y, _orbit.Y, risen), cosine * radius);
        if (GroundRenderer.Current is { Land: { } land })
        {
            eye.Y = MathF.Max(eye.Y, land.HeightAt(eye.X, eye.Z) + Clearance);
        }

        Transform.SetPose(eye, Rotations.LookRotation(_place - eye, Vector3.UnitY) * Rotations.FromEuler(-OverPlace, 0, 0));
    }

    /// <summary>Nothing on the low way round it hides the place.</summary>
    private static bool IsOpen(Vector3 place)
    {
        const int Looks = 16;
        Vector3 from = place + (Vector3.UnitY * Clearance);
        for (int i = 0; i < Looks; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / Looks);
            if (PhysicsWorld.Linecast(from, place + new Vector3(sine * s_low.X, s_low.Y, cosine * s_low.X), out _, s_solid))
            {
                return false;
            }
        }

        return true;
    }
}
