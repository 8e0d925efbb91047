using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>The circle that closes round the drivers, and what happens to those outside.</summary>
internal sealed class Storm(Battle match, StormRules rules)
{
    private const int DamageEveryMs = 1000;

    private int _stage = -1;

    /// <summary>Of the present stage, from the start of the race.</summary>
    private int _endsMs;
    private long _damagedMs;
    private Vector3 _fromCentre;

    /// <summary>The circle that the present one closes to.</summary>
    public Vector3 ComingCentre { get; private set; }

    public int ComingRadius { get; private set; }

    /// <summary>Counts from 1.</summary>
    public int Level => _stage + 1;

    public void Step(long now)
    {
        if (_stage + 1 < rules.Stages.Length && match.RaceMs >= _endsMs)
        {
            Begin(_stage + 1, now);
        }

        if (now - _damagedMs >= DamageEveryMs)
        {
            _damagedMs = now;
            Damage();
        }
    }

    /// <summary>Whether the circle of this stage covers a place at some time.</summary>
    public bool IsInside(Vector3 place, long atMs)
    {
        DeadZoneInfo zone = match.Shared.DeadZone;
        float closed = Math.Clamp((atMs - zone.ContractStartTimeMs) / (float)Math.Max(1, zone.EndTimeMs - zone.ContractStartTimeMs), 0, 1);
        return Places.Distance(place, Vector3.Lerp(_fromCentre, ComingCentre, closed)) <= zone.PreRadius + ((zone.AfterRadius - zone.PreRadius) * closed);
    }

    public void CloseNow()
    {
        if (match.Shared.DeadZone.ContractStartTimeMs > match.NowMs)
        {
            match.Shared.DeadZone.ContractStartTimeMs = match.NowMs;
        }
    }

    /// <summary>In the Final nobody is hurt any more.</summary>
    public void End() => match.Shared.DeadZone.Enable = false;

    private void Begin(int stage, long now)
    {
        StormStage coming = rules.Stages[stage];
        int fromRadius = stage == 0 ? rules.FromRadius : ComingRadius;
        int beginsMs = _endsMs;
        int closesMs = beginsMs + coming.StandsMs;
        _endsMs = closesMs + coming.ClosesForMs;
        _fromCentre = stage == 0 ? match.Starts.Middle : ComingCentre;
        ComingCentre = NextCentre(coming.CentreShift);
        ComingRadius = coming.ToRadius;
        _stage = stage;
        DeadZoneInfo zone = match.Shared.DeadZone;
        long began = match.Shared.StateStartTimestampMs;
        zone.Level = Level;
        zone.DamagePerSecond = coming.DamagePerSecond;
        zone.StartTimeMs = zone.NextLevelTimeMs = began + beginsMs;
        zone.ContractStartTimeMs = began + closesMs;
        zone.EndTimeMs = began + _endsMs;
        zone.PreCenter = Places.ToState(_fromCentre);
        zone.PreRadius = fromRadius;
        zone.AfterCenter = Places.ToState(ComingCentre);
        zone.AfterRadius = coming.ToRadius;
        zone.Enable = true;
        if (stage > 0)
        {
            match.Supply.AddWithCircle(Level);
        }
    }

    private Vector3 NextCentre(float shift)
    {
        if (shift <= 0)
        {
            return _fromCentre;
        }

        Vector3[] near = [.. match.Field.RoadPoints.Where(point => Places.Distance(point, _fromCentre) <= shift)];
        return near.Length > 0 ? near[match.Random.Next(near.Length)] : match.Field.RoadPoints.MinBy(point => Places.Distance(point, _fromCentre));
    }

    private void Damage()
    {
        DeadZoneInfo zone = match.Shared.DeadZone;
        List<Driver> beaten = [];
        foreach (Driver driver in match.Drivers)
        {
            if (!driver.IsAlive || driver.IsSpared || IsInside(driver.Place, match.NowMs))
            {
                continue;
            }

            driver.Own.HP = Math.Min(match.Rules.Health, driver.Own.HP + zone.DamagePerSecond);
            if (driver.Own.HP >= match.Rules.Health)
            {
                beaten.Add(driver);
            }
        }

        match.PutOut(beaten);
        foreach (Driver driver in beaten.Where(static driver => !driver.IsAlive))
        {
            match.Broadcast(BroadcastType.BroadcastTypeKilledByDeadZone, driver.Uid, [], []);
        }
    }
}
