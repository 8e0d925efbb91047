namespace Tovan.Vantorra.Races;

/// <summary>How somebody stands in a race. Servers decide by it and games show it, so what a player reads is what he gets.</summary>
/// <param name="Uid">Decides between those who are level.</param>
/// <param name="MetresLeft">To the goal, seen from above; <see cref="OutOfRace"/> for who will not arrive any more.</param>
/// <param name="ArrivedMs">By a clock that all racers share; none on the way.</param>
/// <param name="Place">Settled, whatever the cars do now; 0 before.</param>
/// <param name="Points">Given for this race already.</param>
public readonly record struct RaceStanding(int Uid, float MetresLeft, long? ArrivedMs = null, int Place = 0, int Points = 0) : IComparable<RaceStanding>
{
    public const float OutOfRace = float.PositiveInfinity;

    /// <summary>What a place brings if the race ends now.</summary>
    /// <param name="place">Counts from 0. Those behind the last entry get what it says.</param>
    /// <param name="arrived">By the order of arrival.</param>
    /// <param name="away">By the place of who is still on the way.</param>
    public static int PointsAt(int place, bool hasArrived, IReadOnlyList<int>? arrived, IReadOnlyList<int>? away) =>
        (hasArrived ? arrived : away) is { Count: > 0 } row ? row[Math.Clamp(place, 0, row.Count - 1)] : 0;

    /// <summary>Negative when this one is ahead.</summary>
    public int CompareTo(RaceStanding other)
    {
        if (Place != other.Place)
        {
            return Place == 0 ? 1 : other.Place == 0 ? -1 : Place.CompareTo(other.Place);
        }

        if (ArrivedMs is not { } arrivedMs || other.ArrivedMs is not { } otherMs)
        {
            int order = (ArrivedMs is null).CompareTo(other.ArrivedMs is null);
            order = order != 0 ? order : MetresLeft.CompareTo(other.MetresLeft);
            return order != 0 ? order : Uid.CompareTo(other.Uid);
        }

        int byPoints = other.Points.CompareTo(Points);
        int byTime = byPoints != 0 ? byPoints : arrivedMs.CompareTo(otherMs);
        return byTime != 0 ? byTime : Uid.CompareTo(other.Uid);
    }
}
