using System.Numerics;

namespace Tovan.StateSync;

/// <summary>The base of position smoothers.</summary>
public abstract class Mover : Smoother
{
    protected Vector3 _calculatedPosition;
    protected Vector3 _curLogicPosition;

    /// <summary>The last smoothed position.</summary>
    public Vector3 GetCalculatedPosition() => _calculatedPosition;

    /// <summary>The newest sample, which the smoother moves towards.</summary>
    public Vector3 GetCurLogicPosition() => _curLogicPosition;

    /// <summary>Takes a sample: position in metres, velocity in metres per second.</summary>
    public virtual void UpdateNew(double x, double y, double z, double vx, double vy, double vz)
    {
    }

    public override void Dispose()
    {
        base.Dispose();
        _calculatedPosition = default;
    }

    /// <summary>One sample that is no number would stay in the output for good.</summary>
    protected static bool IsUsable(double x, double y, double z, double vx, double vy, double vz) => double.IsFinite(x + y + z + vx + vy + vz);
}
