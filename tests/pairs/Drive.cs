using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>A car's way as its driver sees it, beside the same way as the other player sees it.</summary>
internal sealed class Drive
{
    private readonly List<(double Seconds, CarSeen Own, CarSeen Shown)> _frames = [];

    /// <summary>Metres, at most, between a place and the middle of those in the frames before and after: a smooth drive has next to none.</summary>
    public double OffPath => Enumerable.Range(1, _frames.Count - 2)
        .Max(i => Vector3.Distance(_frames[i].Shown.Place, (_frames[i - 1].Shown.Place + _frames[i + 1].Shown.Place) / 2));

    /// <summary>Seconds since the driver was there, on average.</summary>
    public double Delay => Delays.Average();

    public double LongestDelay => Delays.Max();

    /// <summary>Metres, at most, by which it hovers or sinks in compared with what the driver sees.</summary>
    public double OffGround => _frames.Max(static frame => Math.Abs(frame.Shown.Height - frame.Own.Height));

    /// <summary>Turns a minute.</summary>
    public double SlowestWheel => _frames.Min(static frame => frame.Shown.WheelTurn);

    private IEnumerable<double> Delays
    {
        get
        {
            int at = 1;
            foreach ((double seconds, _, CarSeen shown) in _frames)
            {
                // The first places were driven before this began.
                if (Passed(shown.Place, _frames[0].Own.Place) <= 0)
                {
                    continue;
                }

                while (Passed(shown.Place, _frames[at].Own.Place) > 0)
                {
                    at++;
                }

                (Vector3 before, Vector3 after) = (_frames[at - 1].Own.Place, _frames[at].Own.Place);
                double share = Passed(shown.Place, before) / (double)Vector3.Distance(before, after);
                yield return seconds - (_frames[at - 1].Seconds + (share * (_frames[at].Seconds - _frames[at - 1].Seconds)));
            }
        }
    }

    public void Add(double seconds, CarSeen own, CarSeen shown) => _frames.Add((seconds, own, shown));

    public override string ToString() =>
        $"{Delay:0.000} s behind, {LongestDelay:0.000} s at most; {OffPath * 100:0.0} cm off its path at most, {OffGround * 100:0} cm off the ground; wheels turn {SlowestWheel:0} times a minute";

    /// <summary>Metres along the straight way.</summary>
    private float Passed(Vector3 place, Vector3 from) => Vector3.Dot(place - from, Vector3.Normalize(_frames[^1].Own.Place - _frames[0].Own.Place));
}
