using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Drives one car through a manoeuvre, measures it and tells the log; then it removes itself.</summary>
public abstract class CarScore_Base : Component
{
    public const float SPEED_PER_SECOND_2_HOUR = 3.6f;
    public const float SPEED_PER_HOUR_2_SECOND = 0.2777778f;

    protected CarScore_AwakeBase awakeBase { get; private set; } = null!;

    protected ISetInput _input => awakeBase.input!;

    protected Body _carRigidbody => awakeBase.carRigidbody!;

    protected Wheel[] _wheels => awakeBase.wheels;

    protected CarController _carController => awakeBase.carController!;

    protected AdjacentFluctuateRepeatedlyCheck GearAFRC => awakeBase.GearAFRC;

    /// <summary>m/s.</summary>
    protected float Speed => _carRigidbody.Velocity.Length();

    protected bool IsDone { get; private set; }

    /// <summary>Others always sit with the player's input.</summary>
    protected virtual bool NeedsSettings => true;

    /// <summary>The car is found.</summary>
    protected abstract void Begin();

    /// <summary>Each frame.</summary>
    protected abstract void Input();

    /// <summary>Each physics step.</summary>
    protected abstract void Test();

    protected static void Tell(FormattableString text) => Log.Info(FormattableString.Invariant(text));

    protected static void TellRed(FormattableString text, bool isBold = false, int size = 0) => Log.Info(FormattableString.Invariant(text).StrFormat("red", isBold, size));

    /// <summary>The car keeps the last input.</summary>
    protected void Finish(FormattableString result)
    {
        TellRed(result, isBold: true, size: 24);
        Leave();
    }

    protected void Leave()
    {
        IsDone = true;
        Destroy(this);
    }

    /// <summary>Gears change at once: their pauses would disturb what is measured.</summary>
    protected void ChangeGearsAtOnce() => _carController.Gearbox.ChangeUpGearTime = _carController.Gearbox.ChangeDownGearTime = 0;

    protected void WatchGear()
    {
        GearAFRC.UpdateTime(Clock.DeltaTime);
        GearAFRC.AddTimeValue(_carController.CurrentGear);
    }

    protected sealed override void OnCreated()
    {
        CarScore_Data? bench = CarScore_Data.Instance;
        awakeBase = bench is { mode: CarScore_Data.MountScriptMode.AwakeCar } && NeedsSettings ? new CarScore_AwakeCar() : new CarScore_AwakeInput();
        awakeBase.Awake(Transform);
        bool lacksSettings = NeedsSettings && bench is null;
        if (lacksSettings || !awakeBase.IsComplete)
        {
            Log.Error($"{GetType().Name} finds no {(lacksSettings ? "bench settings" : "car to drive")}.", SceneObject);
            Leave();
            return;
        }

        Begin();
    }

    protected override void OnFrame()
    {
        if (!IsDone)
        {
            Input();
        }
    }

    protected override void OnPhysicsStep()
    {
        if (!IsDone)
        {
            Test();
        }
    }
}
