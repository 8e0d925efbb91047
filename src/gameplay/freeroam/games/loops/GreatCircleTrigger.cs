using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A loop to drive through, from either end: in by one gate, along the volumes between them without leaving all of them, and out by the other gate.</summary>
public sealed class GreatCircleTrigger : Component
{
    private int _checkCount;
    private Trigger3DEventEmitter? _start;

    public enum Type
    {
        One,
        Two,
    }

    public Type id { get; set; }

    public Trigger3DEventEmitter? p1 { get; set; }

    public Trigger3DEventEmitter? p2 { get; set; }

    /// <summary>What has the volumes along the way below it. They reach into both gates.</summary>
    public SceneObject? checkerRoot { get; set; }

    protected override void OnCreated()
    {
        foreach (Trigger3DEventEmitter gate in new[] { p1!, p2! })
        {
            gate.TriggerEnter += hull => OnEnterArea(gate, hull);
            gate.TriggerExit += hull => OnExitArea(gate, hull);
        }

        foreach (Trigger3DEventEmitter checker in checkerRoot!.GetComponentsInChildren<Trigger3DEventEmitter>())
        {
            checker.TriggerEnter += OnEnterChecker;
            checker.TriggerExit += OnExitChecker;
        }
    }

    private static bool Check(Collider hull) => CarManager.Instance?.Car is { } car && car.RB == hull.AttachedBody;

    private void OnEnterChecker(Collider hull) => _checkCount += Check(hull) ? 1 : 0;

    private void OnExitChecker(Collider hull)
    {
        if (Check(hull) && --_checkCount <= 0)
        {
            _checkCount = 0;
            _start = null;
        }
    }

    private void OnEnterArea(Trigger3DEventEmitter gate, Collider hull)
    {
        if (Check(hull))
        {
            _start ??= gate;
        }
    }

    private void OnExitArea(Trigger3DEventEmitter gate, Collider hull)
    {
        if (Check(hull) && _start is not null && _start != gate && _checkCount > 0)
        {
            _start = null;
            Kernel.Event.Invoke(new GreatCircleCompleteEvent(id));
        }
    }
}
