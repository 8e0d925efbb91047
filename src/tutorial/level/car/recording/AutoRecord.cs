using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial;

/// <summary>A computer driver goes along a road, and how he does it is written down for <see cref="InputPlayback"/> to repeat. Only the program that records drives begins it.</summary>
[CallbackOrder(Step = StepOrder.Rewind)]
public sealed class AutoRecord : Component
{
    private const float PointDistance = 25;

    private readonly List<string> _frames = [];
    private int _step;
    private bool _isRecording;

    public NormalAICarControl Driver = null!;

    /// <summary>As the land names it.</summary>
    public string Road = "";

    // Metres along the road.
    public float From;
    public float To;

    /// <summary>Metres to the right of the road's middle.</summary>
    public float Aside;

    /// <summary>What he does in place of following the road; none for most drives.</summary>
    public AutoDriveData? data;

    /// <summary>The hands of a scripted drive.</summary>
    public CarControllerInput? carControllerInput;

    /// <summary>The drive's asset, below the content folder.</summary>
    public string File = "";

    /// <summary>The one that writes a drive down; none in the game.</summary>
    public static AutoRecord? Running { get; private set; }

    [Transient]
    public bool IsDone { get; private set; }

    /// <summary>A script drives.</summary>
    [Transient]
    public bool autoDriving { get; private set; }

    /// <summary>Every tenth of a second, as files have it.</summary>
    public IReadOnlyList<string> Frames => _frames;

    /// <summary>Once the land is there.</summary>
    public void Begin()
    {
        Driver.Car.RB.IsKinematic = false;
        _isRecording = true;
        Running = this;
        if (data is { } script && carControllerInput is { } hands)
        {
            Follow(script, hands).Forget();
            return;
        }

        (Vector3 place, Quaternion turn) = RoadPlaces.Find(Road, From, Aside, height: 0.3f);
        Driver.Car.UpdateTransform(place, turn);
        List<Vector3> way = [];
        for (float along = From; along <= To; along += PointDistance)
        {
            way.Add(RoadPlaces.Find(Road, along, Aside).Position);
        }

        Driver.SetDrivePath(way, forceStart: true);
    }

    protected override void OnStarted() => Driver.Car.RB.IsKinematic = true;

    protected override void OnDestroyed() => Running = Running == this ? null : Running;

    protected override void OnPhysicsStep()
    {
        if (!_isRecording || IsDone)
        {
            return;
        }

        if (_step++ % InputRecord.StepsPerFrame == 0)
        {
            _frames.Add(InputRecord.Write(Sample()));
        }

        IsDone = !autoDriving && (data is not null || Driver.Finished);
    }

    private async GameTask Follow(AutoDriveData script, CarControllerInput hands)
    {
        autoDriving = true;
        Driver.Car.CarControl = hands;
        string awaited = "";
        bool isHeard = false;
        this.Listen(EventName.GUIDE_RECORD_EVENT, name => isHeard |= name == awaited);
        foreach (AutoDriveBehavior next in script.dataList)
        {
            switch (next.type)
            {
                case EAutoDriveBehaviorType.SetPos:
                    Driver.Car.UpdateTransform(next.position, next.rotation);
                    break;
                case EAutoDriveBehaviorType.WaitEvent:
                    (awaited, isHeard) = (next.eventName, false);
                    await GameTask.Until(() => isHeard, DestroyToken);
                    break;
                case EAutoDriveBehaviorType.WaitTime:
                    await GameTask.Delay(next.waitTime, DestroyToken);
                    break;
                case EAutoDriveBehaviorType.Steer:
                    hands.SetSteer(next.steer);
                    break;
                case EAutoDriveBehaviorType.Acceleration:
                    hands.SetAcceleration(next.acceleration);
                    break;
            }
        }

        autoDriving = false;
    }

    private SampleCarInput Sample()
    {
        CarController car = Driver.Car;
        ICarControl hands = car.CarControl ?? Driver;
        return new SampleCarInput
        {
            position = car.RB.Position, rotation = car.RB.Rotation, velocity = car.RB.Velocity, angularVelocity = car.RB.AngularVelocity,
            Acceleration = hands.Acceleration, BrakeReverse = hands.BrakeReverse, Horizontal = hands.Horizontal, HandBrake = hands.HandBrake,
        };
    }
}
