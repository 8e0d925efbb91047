/*
 * Runs a recovery that brings the car to a chosen speed and into a drift before a subclass
 * measures it. Recover starts it, and the subclass calls StepRecovery while IsRecovering holds:
 * the car drives straight until its speed samples are steady, then takes full lock and hand brake,
 * and once slip is seen the steering eases back. OnFrame meanwhile passes steerTarget, speedTarget
 * and the hand brake on to the input. The two sides share _recovery and _isHandBrake: StepRecovery
 * pulls the brake, Input lets it go.
 */
namespace Tovan.Vantorra.Car;

/// <summary>Drives a car at a speed, throws it into a drift with full lock and hand brake, and eases the steering back to the value that is tested.</summary>
public abstract class DriftRig : CarScore_Base
{
    /// <summary>Of the full lock, a second.</summary>
    private const float STEER_SPEED = 0.05f;

    private const string Line = "FFF    =====================================================================================";

    /// <summary>m/s.</summary>
    private const float Standing = 0.1f;

    private Recovery _recovery;
    private bool _isHandBrake;

    private enum Recovery
    {
        None,
        SpeedRecoveryStart,
        SpeedRecovering,
        DriftingRecovering,
        Waiting,
        FinishDriftingRecovering,
    }

    protected float ErrorRangeSpeed => 1;

    /// <summary>One bit for each look at the wheels: 1 when one slipped.</summary>
    protected uint DriftingData { get; set; }

    /// <summary>m/s.</summary>
    protected LimitValue speedTarget { get; set; } = new(float.MaxValue, float.MaxValue, float.MaxValue);

    /// <summary>Of the full lock.</summary>
    protected LimitValue steerTarget { get; set; } = new(0, 0, 1);

    /// <summary>
    /// Read here but not filled here: a subclass must call Take before StepRecovery, or IsSteady
    /// has nothing new to judge.
    /// </summary>
    internal DriveSamples Samples { get; } = new();

    protected bool IsRecovering => _recovery != Recovery.None;

    protected virtual bool IsDriftingAtLeast => LookForSlip();

    /// <summary>What a search has got so far.</summary>
    protected virtual string Found => "";

    protected void Recover() => _recovery = Recovery.SpeedRecoveryStart;

    /// <summary>The car is back where the search left it.</summary>
    protected virtual void OnRecovered()
    {
    }

    protected override void OnFrame()
    {
        if (!IsDone)
        {
            steerTarget.Update();
            Input();
            WatchGear();
        }
    }

    protected override void Input()
    {
        _input.SetSteer(steerTarget.Value);
        // Throttle is all or nothing around the target; the default of float.MaxValue is never
        // exceeded, so it stays open.
        bool isFast = Speed > speedTarget.Value;
        _input.SetAcceleration(isFast ? 0 : 1);
        Tell($"KKK    {(isFast ? "松油" : "給油")}    speedTarget:  {speedTarget.Value * SPEED_PER_SECOND_2_HOUR}    steerTarget:  {steerTarget.Value}");
        Tell($"KKK    {(_isHandBrake ? "拉手刹" : "放下手刹")}");
        _input.SetHandBrake(_isHandBrake);
        // The look happens only while the brake is on, since && stops short, and a release reaches
        // the input in the next frame. Only the next recovery pulls the brake again.
        _isHandBrake = _isHandBrake && !IsDriftingAtLeast;
    }

    /// <summary>Whether a wheel slips now; the log hears how much each does.</summary>
    protected bool LookForSlip()
    {
        if (_wheels.Length == 0)
        {
            return false;
        }

        bool isSlipping = _wheels.Any(static wheel => wheel && (wheel.HasForwardSlip || wheel.HasSideSlip));
        // The newest look enters at bit 0 and the oldest of 32 falls out: 101 followed by a slip
        // becomes 1011.
        DriftingData = (DriftingData << 1) | (isSlipping ? 1u : 0);
        string wheels = string.Concat(_wheels.Select(static wheel => FormattableString.Invariant(
            $"{wheel.Name}:    Forward  {wheel.CurrentForwardSlip}    {wheel.TyreCollider.ForwardFriction.ExtremumSlip}    {wheel.ForwardSlipNormalized}    {wheel.TyreCollider.ForwardFriction.AsymptoteSlip}    Sideways  {wheel.CurrentSidewaysSlip}    {wheel.TyreCollider.SidewaysFriction.ExtremumSlip}    {wheel.SidewaysSlipNormalized}    {wheel.TyreCollider.SidewaysFriction.AsymptoteSlip}  \r\n")));
        Tell($"FFF    {isSlipping}    {Convert.ToString(DriftingData, 2).PadLeft(32, '0')}    \r\n    {wheels}");
        return isSlipping;
    }

    protected void StepRecovery()
    {
        switch (_recovery)
        {
            case Recovery.SpeedRecoveryStart:
                steerTarget.SetTemp(0);
                Tell($"PPP    开始速度恢复！速度恢复目标为  {(speedTarget * SPEED_PER_SECOND_2_HOUR).ToStr}");
                _recovery = Recovery.SpeedRecovering;
                break;
            case Recovery.SpeedRecovering when Samples.IsSteady(ErrorRangeSpeed):
                steerTarget.GetTemp();
                Tell($"PPP    速度恢复结束，开始漂移还原！");
                steerTarget.SetTemp(1);
                _isHandBrake = true;
                _recovery = Recovery.DriftingRecovering;
                Tell($"PPP    开始漂移还原！");
                break;
            // Must stand before the unguarded case below: the brake still being on means that
            // Input has seen no slip yet.
            case Recovery.DriftingRecovering when _isHandBrake:
                if (Speed < Standing)
                {
                    // It would stand there for ever.
                    Finish($"手刹拉停后仍未打滑，无法漂移！目标速度为  {speedTarget.Value * SPEED_PER_SECOND_2_HOUR}{Found}");
                }

                break;
            case Recovery.DriftingRecovering:
                // From full lock to a target of 0.4 at 0.05 a second takes 12 seconds. Waiting has
                // no case, so only the callback moves the state on, and it must come after the
                // assignment below.
                steerTarget.GetTemp(new(STEER_SPEED, () => _recovery = Recovery.FinishDriftingRecovering));
                _recovery = Recovery.Waiting;
                Tell($"PPP    等待漂移还原过程中....    当前 {steerTarget.Value}  目标 {steerTarget.valueTarget}");
                break;
            case Recovery.FinishDriftingRecovering:
                // Cleared before OnRecovered, so that an override may call Recover without its new
                // state being overwritten.
                _recovery = Recovery.None;
                OnRecovered();
                Tell($"PPP    漂移还原结束！");
                for (int i = 0; i < 9; i++)
                {
                    TellRed($"{Line}", isBold: true, size: 20);
                }

                break;
        }
    }
}
