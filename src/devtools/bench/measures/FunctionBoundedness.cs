using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The bounds of a search that are known so far.</summary>
public sealed class FunctionBoundedness
{
    public float? UpperBound { get; private set; }

    public float? LowerBound { get; private set; }

    public bool IsUpperBound => UpperBound.HasValue;

    public bool IsLowerBound => LowerBound.HasValue;

    public bool IsBounded => IsUpperBound && IsLowerBound;

    public float? Spread => UpperBound - LowerBound;

    /// <summary>Also tells the log.</summary>
    public bool IsUnbounded
    {
        get
        {
            Tell(IsBounded ? "PPP    函数有界!" : "PPP    函数无界!");
            return !IsBounded;
        }
    }

    public void SetUpper(float upperBound)
    {
        UpperBound = upperBound;
        Tell("PPP    设置上界。");
    }

    public void SetLower(float lowerBound)
    {
        LowerBound = lowerBound;
        Tell("PPP    设置下界。");
    }

    public void Clear()
    {
        UpperBound = LowerBound = null;
        Log.Info("PPP    清除上下界。");
    }

    private void Tell(string what) => Log.Info($"{what}      下界:  {LowerBound.ToStr()}      上界:  {UpperBound.ToStr()}      界差:  {Spread.ToStr()}");
}
