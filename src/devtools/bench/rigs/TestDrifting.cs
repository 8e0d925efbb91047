namespace Tovan.Vantorra.Car;

/// <summary>Does the car keep drifting at this speed with this steering? Set both and switch it on.</summary>
public sealed class TestDrifting : DriftRig
{
    /// <summary>km/h.</summary>
    public float m_SpeedTarget = 210;

    /// <summary>Of the full lock.</summary>
    public float m_SteerTarget;

    public bool _IsStart;

    private bool _isRunning;

    /// <summary>Any slip in the last 32 looks counts.</summary>
    protected override bool IsDriftingAtLeast
    {
        get
        {
            LookForSlip();
            return DriftingData != 0;
        }
    }

    protected override void Begin() => ChangeGearsAtOnce();

    protected override void OnFrame()
    {
        if (!_isRunning && _IsStart)
        {
            float speed = m_SpeedTarget * SPEED_PER_HOUR_2_SECOND;
            speedTarget = new(speed, speed, speed);
            steerTarget = new(m_SteerTarget, m_SteerTarget, m_SteerTarget);
            Tell($"PPP    开始测试！");
            _isRunning = true;
            Recover();
        }

        if (_isRunning)
        {
            base.OnFrame();
        }
    }

    protected override void Test()
    {
        if (!_isRunning)
        {
            return;
        }

        Samples.Take(_carRigidbody);
        Tell($"{Samples}");
        if (IsRecovering)
        {
            StepRecovery();
        }
        else
        {
            LookForSlip();
        }
    }
}
