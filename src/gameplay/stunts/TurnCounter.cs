namespace Vantorra.Logic.GoodGood;

/// <summary>Adds up the turns of an angle that jumps from 360 to 0.</summary>
internal sealed class TurnCounter
{
    private float _last;

    /// <summary>Since the beginning; the sign tells the direction.</summary>
    public float Degrees { get; private set; }

    public void Begin(float angle)
    {
        _last = angle;
        Degrees = 0;
    }

    public void Add(float angle)
    {
        Degrees += MathF.IEEERemainder(angle - _last, 360);
        _last = angle;
    }
}
