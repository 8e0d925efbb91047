
using Tovan.Vantorra.Races;

namespace Tovan.LocalServer;

/// <summary>A driver on his way to a goal, and what the server has seen of it.</summary>
internal sealed class Racer(Driver driver)
{
    public Driver Driver { get; } = driver;

    /// <summary>Metres to the goal when the race to it began.</summary>
    public float Way { get; private set; }

    /// <summary>The car has been at the goal since the race began; without that nobody has arrived.</summary>
    public bool WasThere { get; private set; }

    /// <summary>When he says that he arrived, as far as that can be; 0 on the way.</summary>
    public long ArrivedMs { get; private set; }

    public bool HasArrived => ArrivedMs > 0;

    /// <summary>Left the race for good.</summary>
    public bool HasExited { get; set; }

    public bool IsRacing => !HasExited && Driver.IsAlive;

    public void Start(Vector3 goal) => (Way, WasThere) = (Places.Distance(Driver.Place, goal), false);

    /// <summary>He will not arrive any more. Whoever has arrived may go where he likes.</summary>
    public bool HasGivenUp => !HasArrived && !IsRacing;

    /// <summary>Takes note of where the car is.</summary>
    /// <returns>He has just reached the goal, and nobody will report it: whose client steers a computer driver may not know that there is a goal.</returns>
    public bool Look(Vector3 goal, DuelRules rules)
    {
        float distance = Places.Distance(Driver.Place, goal);
        WasThere |= distance <= rules.ArrivalRange;
        return !Driver.IsHuman && !HasArrived && IsRacing && distance <= rules.GoalRadius;
    }

    public RaceStanding StandingTo(Vector3 goal) =>
        new(Driver.Uid, IsRacing ? Places.Distance(Driver.Place, goal) : RaceStanding.OutOfRace, HasArrived ? ArrivedMs : null);

    /// <summary>For what the server itself has seen or reckoned.</summary>
    public void ArriveAt(long ms) => ArrivedMs = ms;

    /// <param name="saidMs">What the client reports, which may be wrong or forged.</param>
    public void Arrive(long saidMs, long startMs, long nowMs, float fastestMetresPerSecond)
    {
        long earliest = startMs + (long)(Way / fastestMetresPerSecond * 1000);
        ArrivedMs = Math.Clamp(saidMs, Math.Min(earliest, nowMs), nowMs);
    }
}
