using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>Drives somewhere: finds a way, hands it to the driver and ends when the car is there.</summary>
public abstract class DriveTask<TDriver> : ActionTask where TDriver : RouteAIControl
{
    private const double SecondsBetweenWays = 2;

    private readonly List<Vector3> _pathVector = [];
    private PathSeeker? _seeker;
    private FoundPath? _path;
    private bool _isMoving;
    private int _setbacks;
    private double _foundAt;

    protected TDriver? Driver { get; private set; }

    protected Vector3 Here => Agent.Transform.Position;

    protected abstract Vector3 Destination { get; }

    /// <summary>Metres from the goal that count as there.</summary>
    protected virtual float ArrivalDistance => 5;

    /// <summary>Metres up to which nobody looks for a way where the ground is clear: the car drives straight.</summary>
    protected virtual float DirectDistance => 0;

    /// <summary>False for a driver who finds back to his way himself.</summary>
    protected virtual bool LooksAgain => true;

    /// <summary>False when there is nothing to drive to.</summary>
    protected virtual bool FindTarget() => true;

    /// <summary>The way is there.</summary>
    /// <param name="route">Two points at least; refilled for the next way.</param>
    protected abstract void Go(IReadOnlyList<Vector3> route);

    /// <summary>On the way, in each tick.</summary>
    protected virtual void OnDriving()
    {
        // Whoever does not get through looks for another way, or for something else to do.
        const int TooMany = 2;
        if (IsThere() || Driver!.Finished)
        {
            End(success: true);
        }
        else if (Setbacks(Driver!) - _setbacks >= TooMany)
        {
            End(success: false);
        }
        else if (LooksAgain && Driver!.HasLostHisWay && Clock.Time > _foundAt + SecondsBetweenWays)
        {
            int before = _setbacks;
            SetOutAgain();
            _setbacks = before;
        }
    }

    /// <summary>Looks for the way anew, from where he is.</summary>
    protected void SetOutAgain()
    {
        OnStop(isInterrupted: true);
        OnStart();
    }

    /// <summary>Where he is going to be when he can follow a new way.</summary>
    private Vector3 Soon(CarController car)
    {
        const float Seconds = 0.7f;
        Vector3 soon = Here + (Vectors.Flat(car.RB.Velocity) * Seconds);
        return PathFinder.Current?.IsClear(Here, soon) == true ? soon : Here;
    }

    protected bool IsThere() => Drivers.Distance(Here, Destination) < ArrivalDistance;

    private static int Setbacks(TDriver driver) => driver.ReverseCount + driver.RewindCount;

    protected override void OnStart()
    {
        float distance = FindTarget() ? Drivers.Distance(Here, Destination) : float.NaN;
        _seeker = Agent.GetComponentInParent<PathSeeker>();
        if (float.IsNaN(distance) || (!float.IsInfinity(DirectDistance) && (!_seeker || PathFinder.Current is null)))
        {
            End(success: false);
        }
        else if (distance < ArrivalDistance)
        {
            End(success: true);
        }
        else if (Agent.GetComponentInParent<TDriver>() is not { } driver)
        {
            End(success: false);
        }
        else
        {
            Driver = driver;
            _setbacks = Setbacks(driver);
            _path = distance < DirectDistance && (float.IsInfinity(DirectDistance) || PathFinder.Current!.IsClear(Here, Destination)) ? null : _seeker!.Search(Soon(driver.Car), Destination);
        }
    }

    protected override void OnTick()
    {
        if (_isMoving)
        {
            OnDriving();
            return;
        }

        if (_path is { IsDone: false })
        {
            return;
        }

        _isMoving = true;
        _foundAt = Clock.Time;
        _pathVector.Clear();
        _pathVector.AddRange(_path is { HasError: false } way ? way.Points : [Here, Destination]);
        Go(_pathVector);
    }

    protected override void OnStop(bool isInterrupted)
    {
        // Only its own search: a task that takes over has begun the next one before this one stops.
        if (_seeker && _path is { IsDone: false })
        {
            _seeker.Cancel();
        }

        _path = null;
        _isMoving = false;
        Driver = null;
    }
}
