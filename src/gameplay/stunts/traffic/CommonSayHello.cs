namespace Vantorra.Logic.GoodGood;

/// <summary>Passing another car at speed, graded by how close.</summary>
public sealed class CommonSayHello : MultiplyScorer
{
    /// <summary>Metres between the bodies for each grade; the closest is the best.</summary>
    public List<float> Gaps = [2.5f, 1.5f, 0.7f];

    public float SpeedKmh = 120;

    /// <summary>Seconds side by side; who drives along with another does not pass him.</summary>
    public float LongestPass = 0.6f;

    protected override void Begin() => Hear(() => System.Beside.Passed += OnPassed, () => System.Beside.Passed -= OnPassed);

    private void OnPassed(BesideCars.Pass pass)
    {
        if (pass.SpeedInHour < SpeedKmh || Car.SpeedInHour < SpeedKmh || Now - pass.Since > LongestPass || Car.bodyCollision)
        {
            return;
        }

        int level = 0;
        while (level < Gaps.Count && pass.Gap <= Gaps[level])
        {
            level++;
        }

        if (RequestExecute(level))
        {
            Kernel.Event.Invoke(new BrushPast(pass.Direction, Now));
        }
    }
}
