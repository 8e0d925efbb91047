using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.Car;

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

    /// <summary>The drive's asset, below the content folder.</summary>
    public string File = "";

    [Transient]
    public bool IsDone { get; private set; }

    /// <summary>Every tenth of a second, as files have it.</summary>
    public IReadOnlyList<string> Frames => _frames;

    /// <summary>Once the land is there.</summary>
    public void Begin()
    {
        Driver.Car.RB.IsKinematic = false;
        (Vector3 place, Quaternion turn) = RoadPlaces.Find(Road, From, Aside, height: 0.3f);
        Driver.Car.UpdateTransform(place, turn);
        List<Vector3> way = [];
        for (float along = From; along <= To; along += PointDistance)
        {
            way.Add(RoadPlaces.Find(Road, along, Aside).Position);
        }

        Driver.SetDrivePath(way, forceStart: true);
        _isRecording = true;
    }

    protected override void OnStarted() => Driver.Car.RB.IsKinematic = true;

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

        IsDone = Driver.Finished;
    }

    private SampleCarInput Sample()
    {
        CarController car = Driver.Car;
        return new SampleCarInput
        {
            position = car.RB.Position, rotation = car.RB.Rotation, velocity = car.RB.Velocity, angularVelocity = car.RB.AngularVelocity,
            Acceleration = Driver.Acceleration, BrakeReverse = Driver.BrakeReverse, Horizontal = Driver.Horizontal, HandBrake = Driver.HandBrake,
        };
    }
}
