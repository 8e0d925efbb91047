/*
 * Moves the body along a vertical circle about center, one physics step at a time, with its
 * underside outwards and its nose along the path. Changing isOn restarts the angle at the lowest
 * point and switches gravity off for the ride or on again after it.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Leads a body round an upright circle, as a looping would.</summary>
public sealed class RollCircle : Component
{
    public Transform center = null!;

    /// <summary>Metres.</summary>
    public float r = 10;

    /// <summary>The way it sets off.</summary>
    public float dir_x;

    public float dir_z = 1;

    /// <summary>Degrees a second.</summary>
    public float speedAngle = 90;

    public bool isOn;

    private Body _rig = null!;
    private bool _isOn;
    private float _nowAngle;

    protected override void OnCreated() => _rig = GetComponent<Body>()!;

    protected override void OnPhysicsStep()
    {
        if (isOn != _isOn)
        {
            _isOn = isOn;
            _rig.UseGravity = !isOn;
            _nowAngle = 0;
        }

        Vector3 dir = Vectors.Normalise(new Vector3(dir_x, 0, dir_z));
        if (!_isOn || dir == default || speedAngle == 0 || r == 0)
        {
            return;
        }

        _nowAngle += speedAngle * Clock.FixedStep % 360;
        // At 0 degrees outwards points down and ahead lies along dir; at 90 outwards is dir and
        // ahead is straight up.
        Vector3 outwards = (-Vector3.UnitY * _nowAngle.CosD()) + (dir * _nowAngle.SinD());
        Vector3 ahead = (Vector3.UnitY * _nowAngle.SinD()) + (dir * _nowAngle.CosD());
        _rig.MovePosition(center.Position + (outwards * r));
        _rig.MoveRotation(Rotations.LookRotation(ahead, -outwards));
    }
}
