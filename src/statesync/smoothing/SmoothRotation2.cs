using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.StateSync;

/// <summary>A plainer rotation smoother: straight from sample to sample.</summary>
public sealed class SmoothRotation2 : Rotator
{
    private RotateFormula? formula;

    public override void Setup(Transform? transform, Func<float>? time, Action? onMoveStop, bool autoApply)
    {
        base.Setup(transform, time, onMoveStop, autoApply);
        formula = new RotateFormula(_deltaTime, transform ? transform.Rotation : Quaternion.Identity);
    }

    public override void UpdateNew(Quaternion rotation, Vector3 angularVelocity)
    {
        if (IsUsable(rotation, angularVelocity))
        {
            formula?.UpdateNew(rotation);
        }
    }

    public override void Update(float dt)
    {
        if (formula is null)
        {
            return;
        }

        _calculatedRotation = formula.Update(dt);
        if (_autoApply)
        {
            SetRotation(_calculatedRotation);
        }
    }
}

/// <summary>The timing and blend of <see cref="SmoothRotation2"/>.</summary>
public sealed class RotateFormula(Func<float> time, Quaternion initial)
{
    private readonly Queue<Quaternion> buffer = new();
    private Quaternion p0 = initial;
    private Quaternion p1 = initial;
    private float curT;
    private bool end;

    public void UpdateNew(Quaternion rotation)
    {
        if (!end)
        {
            if (buffer.Count > SegmentClock.LongestQueue)
            {
                buffer.Dequeue();
            }

            buffer.Enqueue(rotation);
            return;
        }

        p0 = p1;
        p1 = rotation;
        curT -= time();
        end = false;
    }

    public Quaternion Update(float dt)
    {
        if (end)
        {
            return p1;
        }

        float interval = time();
        curT += dt;
        end = curT >= interval;
        Quaternion result = Rotations.Slerp(p0, p1, curT / interval);
        if (end && buffer.TryDequeue(out Quaternion next))
        {
            UpdateNew(next);
        }

        return result;
    }
}
