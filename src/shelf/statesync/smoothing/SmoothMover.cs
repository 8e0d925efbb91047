/*
 * Smooths a position by running one SmoothMoverFormula for each axis. UpdateNew hands a sample of
 * position and velocity to all three, and Update advances them by the same time and joins their
 * results. The object itself is moved only with _autoApply; otherwise the result just stays in
 * _calculatedPosition.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>A plainer smoother: each segment runs from one sample with its changing speed.</summary>
public sealed class SmoothMover : Mover
{
    private SmoothMoverFormula _x = new();
    private SmoothMoverFormula _y = new();
    private SmoothMoverFormula _z = new();

    public override void Setup(Transform? transform, Func<float>? time, Action? onMoveStop, bool autoApply)
    {
        base.Setup(transform, time, onMoveStop, autoApply);
        _x = new SmoothMoverFormula();
        _y = new SmoothMoverFormula();
        _z = new SmoothMoverFormula();
        // Comes after base.Setup, which is given the time, because SetInitialPos passes _deltaTime
        // on to the formulas.
        SetInitialPos(transform ? transform.Position : default);
    }

    public override void SetInitialPos(Vector3 pos)
    {
        _x.Setup(pos.X, 0, _deltaTime);
        _y.Setup(pos.Y, 0, _deltaTime);
        _z.Setup(pos.Z, 0, _deltaTime);
    }

    public override void UpdateNew(double x, double y, double z, double vx, double vy, double vz)
    {
        // One unusable number drops the whole sample, so the three queues keep the same length and
        // the axes change segments together.
        if (!IsUsable(x, y, z, vx, vy, vz))
        {
            return;
        }

        _x.UpdateNew(x, vx);
        _y.UpdateNew(y, vy);
        _z.UpdateNew(z, vz);
    }

    public override void Update(float dt)
    {
        _calculatedPosition = new Vector3((float)_x.Update(dt), (float)_y.Update(dt), (float)_z.Update(dt));
        // P1 is the sample that the running segment leads to, not the place drawn now.
        _curLogicPosition = new Vector3(_x.P1, _y.P1, _z.P1);
        if (_autoApply)
        {
            SetPosition(_calculatedPosition);
        }
    }
}
