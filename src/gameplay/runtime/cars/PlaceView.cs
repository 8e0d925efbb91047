using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Rises from where the camera is and goes slowly round a place: for moments in which nobody drives before the player's eyes.</summary>
public sealed class PlaceView : Component
{
    /// <summary>Metres from which a place is seen, over the roofs of a town.</summary>
    private const float Radius = 30;
    private const float Height = 17;

    private const float DegreesPerSecond = 5;
    private const float RiseSeconds = 5;

    /// <summary>Metres that the eye keeps above the ground.</summary>
    private const float Clearance = 2;

    private Vector3 _place;
    private Vector3 _from;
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
        if (Vector3.Distance(eye, place) > Radius * 3)
        {
            // The camera is still elsewhere: whoever comes back into a match has seen nothing of it yet.
            eye = place + new Vector3(0, Height, -Radius);
        }

        Vector3 way = eye - place;
        (view._place, view._from, view._seconds) = (place, way, rises ? 0 : RiseSeconds);
        view._turn = MathF.Atan2(way.X, way.Z);
        view.OnLateFrame();
        VirtualCamera lens = made.AddComponent<VirtualCamera>();
        lens.FieldOfView = 56;

        // On the way up it may come through a house.
        lens.Subject = new Subject(place, 1);
        return view;
    }

    protected override void OnLateFrame()
    {
        _seconds += Clock.DeltaTime;
        float risen = MathEx.Clamp01(_seconds / RiseSeconds);
        risen = risen * risen * (3 - (2 * risen));
        (float sine, float cosine) = MathF.SinCos(_turn + (_seconds * DegreesPerSecond * MathEx.DegreesToRadians));
        float radius = MathEx.Lerp(Vectors.Flat(_from).Length(), Radius, risen);
        Vector3 eye = _place + new Vector3(sine * radius, MathEx.Lerp(_from.Y, Height, risen), cosine * radius);
        if (GroundRenderer.Current is { Land: { } land })
        {
            eye.Y = MathF.Max(eye.Y, land.HeightAt(eye.X, eye.Z) + Clearance);
        }

        Transform.SetPose(eye, Rotations.LookRotation(_place + Vector3.UnitY - eye, Vector3.UnitY));
    }
}
