using System.Numerics;

namespace Tovan.StateSync;

/// <summary>The base of rotation smoothers.</summary>
public abstract class Rotator : Smoother
{
    protected Quaternion _calculatedRotation;

    /// <summary>The last smoothed rotation.</summary>
    public Quaternion GetCalculatedRotation() => _calculatedRotation;

    /// <summary>Takes a sample: rotation, and angular velocity in radians per second about the three axes.</summary>
    public virtual void UpdateNew(Quaternion rotation, Vector3 angularVelocity)
    {
    }

    public void SetRotation(Quaternion rotation)
    {
        if (_transform)
        {
            _transform.Rotation = rotation;
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        _calculatedRotation = default;
    }

    /// <summary>One sample that is no rotation would stay in the output for good.</summary>
    protected static bool IsUsable(Quaternion rotation, Vector3 angularVelocity)
    {
        float length = rotation.LengthSquared();
        return float.IsFinite(length) && length > 0 && float.IsFinite(angularVelocity.LengthSquared());
    }
}
