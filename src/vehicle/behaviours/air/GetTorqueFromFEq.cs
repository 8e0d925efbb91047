namespace Tovan.Vantorra.Car;

/// <summary>One axis that two keys turn a flying car about.</summary>
public sealed class GetTorqueFromFEq
{
    private readonly FuncEquation _equation;

    private GetTorqueFromFEq(FuncEquation equation) => _equation = equation;

    public bool IsNegaDir => _equation.IsNegaDir;

    /// <summary>None for an axis that cannot turn.</summary>
    public static GetTorqueFromFEq? Creat(float vMax, float aMax, bool canSlowDown) =>
        vMax * aMax == 0 ? null : new GetTorqueFromFEq(new FuncEquation(vMax, aMax, canSlowDown));

    /// <summary>The damping of a turn that nobody drives any more: with the square of its rate up to 1 rad/s, then ever more gently.</summary>
    public static float Go_AC(float velocity, float k)
    {
        float x = MathF.Abs(velocity);
        float strength = x <= 1 ? x * x : MathF.Sqrt(x - 0.9375f) + 0.75f;
        return -MathF.CopySign(MathF.Abs(k) * strength, velocity);
    }

    public void SpeedChange(float velocityMax, float velocityNow) => _equation.CorrcoefCalculate(velocityNow, velocityMax);

    /// <summary>A key is pressed: up to this rate in its direction.</summary>
    public void Press(bool isNegative, float velocityNow, float velocityMax)
    {
        if (IsNegaDir == isNegative)
        {
            SpeedChange(velocityMax, velocityNow);
        }
        else
        {
            _equation.Turn(isNegative, velocityMax);
        }
    }

    /// <summary>rad/s² while the key is held.</summary>
    public float Go(float velocity) => _equation.GetAcce(velocity);
}
