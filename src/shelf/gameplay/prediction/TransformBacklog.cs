/*
 * Keeps timed places in a list and blends between the two around an asked time. Add takes only
 * strictly newer times, so the list stays ascending; the lookups by first and last entry and the
 * division in Interpolate rest on that. Interpolatable tells whether a time is covered, while
 * Interpolate also answers outside the span, with the nearest end.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Received places of a body with their times, for looks into the past.</summary>
public sealed class TransformBacklog
{
    private const double SameTime = 1e-6;

    private readonly List<(double Time, Vector3 Position, Quaternion Rotation)> _places = [];
    private double _lastAdded = double.MinValue;

    /// <summary>False for one that is not newer than the last. Places older than <paramref name="maxAge"/> seconds are forgotten.</summary>
    public bool Add(double serverTime, Vector3 position, Quaternion rotation, double maxAge)
    {
        if (_lastAdded >= serverTime)
        {
            Log.Warning($"Received snapshot with older timestamp, discarding: {_lastAdded}s > {serverTime}s");
            return false;
        }

        _places.Add((serverTime, position, rotation));
        _lastAdded = serverTime;
        // Age counts from the time just added, so places are dropped only when a newer one
        // arrives.
        _places.RemoveAll(place => maxAge < serverTime - place.Time);
        return true;
    }

    public bool Interpolatable(double serverTime) =>
        _places.Exists(place => Math.Abs(place.Time - serverTime) <= SameTime) || (_places.Count > 1 && _places[0].Time <= serverTime && serverTime <= _places[^1].Time);

    public bool Interpolate(double time, out Vector3 position, out Quaternion rotation)
    {
        (position, rotation) = (default, Quaternion.Identity);
        if (_places.Count == 0)
        {
            return false;
        }

        int next = _places.FindIndex(place => place.Time >= time);
        next = next < 0 ? _places.Count - 1 : next;
        (double newest, position, rotation) = _places[next];
        if (next > 0)
        {
            (double older, Vector3 place, Quaternion turn) = _places[next - 1];
            // Share of the way from the newer place back to the older: with places at 10 s and 12
            // s, 11.5 s gives 0.5 / 2 = 0.25. Past the last place it is negative and clamps to 0.
            float back = MathEx.Clamp01((float)((newest - time) / (newest - older)));
            position = Vector3.Lerp(position, place, back);
            rotation = Rotations.Slerp(rotation, turn, back);
        }

        return true;
    }
}
