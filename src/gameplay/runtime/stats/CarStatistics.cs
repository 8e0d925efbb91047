using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Counts how a car is driven, in a whole match and in each race, and tells the analytics.</summary>
public sealed class CarStatistics : CarComponent
{
    private readonly HitObstacle hitObstacle = new();
    private readonly CountAction countAction = new();
    private readonly TerrainAdaptation terrainAdaptation = new();
    private readonly AirPostureGrounding airPostureGrounding = new();
    private readonly BasicAction basicAction = new();
    private readonly TipCarRewind tipCarRewind = new();
    private readonly MiscAction miscAction = new();
    private CarController Car = null!;
    private bool isAI;
    private bool isStart;

    /// <summary>The race that is being counted.</summary>
    private (int Id, int Type)? _race;

    public void OnGameStart()
    {
        if (isStart)
        {
            return;
        }

        isStart = true;
        airPostureGrounding.Begin(Car);
        basicAction.Begin(Car);
        if (!isAI)
        {
            tipCarRewind.Begin();
            miscAction.Begin(Car);
        }
    }

    public void OnGameOver()
    {
        if (isStart)
        {
            StopMatch(isReported: true);
        }
    }

    /// <param name="type">1 a duel, 2 the final race.</param>
    public void OnDuelBegin(int uid, int pk_id, int type)
    {
        // Whoever watches a duel, looks away and comes back sees the same one.
        if (_race == (pk_id, type))
        {
            return;
        }

        StopRace();
        _race = (pk_id, type);
        hitObstacle.Begin(Car);
        countAction.Begin(Car);
        terrainAdaptation.Begin(Car, pk_id);
    }

    public void OnDuelEnd(int uid, int pk_id, int type)
    {
        if (_race == (pk_id, type))
        {
            hitObstacle.Report(uid, pk_id, type);
            countAction.Report(uid, pk_id, type);
            terrainAdaptation.Report();
            StopRace();
        }
    }

    protected override void OnCreated()
    {
        Car = GetComponent<CarController>()!;
        isAI = Car is AICarController;
    }

    protected override void OnFrame()
    {
        if (isStart && Car.CarControl is { } control)
        {
            basicAction.Sample(Car, control, Clock.DeltaTime);
        }
    }

    protected override void OnDestroyed()
    {
        StopRace();
        StopMatch(isReported: false);
    }

    private void StopMatch(bool isReported)
    {
        isStart = false;
        if (isReported)
        {
            airPostureGrounding.Report(Car);
            basicAction.Report(Car);
        }

        airPostureGrounding.End(Car);
        basicAction.End();
        tipCarRewind.End();
        miscAction.End();
    }

    private void StopRace()
    {
        _race = null;
        hitObstacle.End(Car);
        countAction.End(Car);
        terrainAdaptation.End(Car);
    }
}
