using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>Measures how far the frame lies between the last two physics steps; one serves the whole scene.</summary>
/// <remarks>In a frame it comes before the objects that it measures for: with the last frame's share they would jump back and forth.</remarks>
[CallbackOrder(Step = ORDER_EXECUTION, Frame = InterpolationObjectController.ORDER_EXECUTION - 1)]
public sealed class InterpolationFactorController : Component
{
    public const int ORDER_EXECUTION = -1000;

    private readonly double[] _lastFixedUpdates = new double[2];
    private int _lastIndex;

    public static InterpolationFactorController? Instance { get; private set; }

    /// <summary>The share of the current step that has gone by; 1 until measured.</summary>
    public static float Factor { get; private set; } = 1;

    protected override void OnCreated()
    {
        if (Instance)
        {
            Destroy(this);
            Log.Warning("The '" + nameof(InterpolationFactorController) + "' is a singleton!");
            return;
        }

        Instance = this;
        Factor = 1;
    }

    protected override void OnStarted()
    {
        Array.Fill(_lastFixedUpdates, Clock.Time);
        _lastIndex = 0;
    }

    protected override void OnPhysicsStep()
    {
        _lastIndex = NextIndex();
        _lastFixedUpdates[_lastIndex] = Clock.Time;
    }

    protected override void OnFrame()
    {
        double newer = _lastFixedUpdates[_lastIndex];
        double older = _lastFixedUpdates[NextIndex()];
        Factor = newer == older ? 1 : (float)((Clock.Time - newer) / (newer - older));
    }

    private int NextIndex() => _lastIndex == 0 ? 1 : 0;
}
