using Tovan.Core;

namespace Vantorra.Logic.GoodGood;

/// <summary>Weaving through: close passes now on this side, now on that.</summary>
public sealed class TravelFreely : MultiplyScorer
{
    private BrushPast _last;
    private int _changes;

    /// <summary>Seconds between two passes.</summary>
    public float LongestGap = 5;

    protected override void Begin() => this.Listen<BrushPast>(OnBrushPast);

    private void OnBrushPast(BrushPast pass)
    {
        bool isChange = _last.direction != BesideCars.Direction.None && pass.direction != _last.direction && pass.time - _last.time <= LongestGap;
        _changes = isChange ? _changes + 1 : 0;
        _last = pass;
        RequestExecute(_changes);
    }
}
