using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A new pack on its way through the sky.</summary>
public sealed class CarPackTrailItem : Component
{
    private Vector3 _start;
    private Vector3 _velocity;
    private double _launched;

    /// <summary>Metres above the place where it will land.</summary>
    public float Height { get; set; } = 1000;

    /// <summary>Metres beside it at most.</summary>
    public float Radius { get; set; } = 1000;

    /// <summary>Seconds.</summary>
    public float FlyDuration { get; set; } = 5;

    public void Launch(Vector3 launchVelocity)
    {
        _start = Transform.Position;
        _velocity = launchVelocity;
        _launched = Clock.Time;
    }

    protected override void OnFrame()
    {
        // It needs no body: nothing is in its way, and like this it lands where it should.
        float seconds = MathF.Min((float)(Clock.Time - _launched), FlyDuration);
        Transform.Position = ProjectileUtil.PositionAtTime(_start, _velocity, seconds, PhysicsWorld.Gravity.Y);
    }
}
