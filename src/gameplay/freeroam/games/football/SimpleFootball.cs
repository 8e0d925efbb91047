using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A ball of a field, with the spot it belongs to.</summary>
public sealed class SimpleFootball
{
    private readonly Collider _collider;

    public SimpleFootball(FootballCtrl ball)
    {
        Ctrl = ball;
        Rigidbody = ball.GetComponent<Body>()!;
        _collider = ball.GetComponent<Collider>()!;
        OriginPosition = Rigidbody.Position;
        SetEnablePhysics(false);
    }

    public FootballCtrl Ctrl { get; }

    public Body Rigidbody { get; }

    public Vector3 OriginPosition { get; }

    /// <summary>One physics step ago.</summary>
    public Vector3 LastBallPos { get; set; }

    /// <summary>Seconds for which it has lain somewhere else.</summary>
    public float ResetTimer { get; set; }

    /// <summary>Off: it stands still, and cars pass through it.</summary>
    public void SetEnablePhysics(bool isOn)
    {
        Rigidbody.IsKinematic = !isOn;
        _collider.IsTrigger = !isOn;
    }

    public void Reset()
    {
        if (!Rigidbody.IsKinematic)
        {
            Rigidbody.Velocity = Rigidbody.AngularVelocity = default;
        }

        Rigidbody.SetPose(OriginPosition, Quaternion.Identity);
        LastBallPos = OriginPosition;
        ResetTimer = 0;
    }
}
