using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <summary>The rival of the last lesson drives along a list of places.</summary>
public sealed class TutorialMoveTo : ActionTask
{
    private NormalAICarControl? _carControl;

    public Parameter<List<Vector3>> path { get; set; } = new();

    protected override void OnStart()
    {
        _carControl = Agent.GetComponentInChildren<NormalAICarControl>();
        if (_carControl is null || path.Value is not { Count: > 1 } places)
        {
            End(success: false);
            return;
        }

        _carControl.SetDrivePath(places, forceStart: true);
    }

    protected override void OnTick()
    {
        if (_carControl!.Finished)
        {
            End(success: true);
        }
    }
}
