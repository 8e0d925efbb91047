using cfg;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Hands the car to a recorded drive, or back to the player.</summary>
public sealed class GBChangeCarController(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private readonly string _controllerName = row.Args1.ToUpperInvariant();

    private static InputPlayback? Playback => Level?.Player.GetComponent<InputPlayback>();

    public override void Execute()
    {
        base.Execute();
        switch (_controllerName)
        {
            case "PLAYER":
                Playback?.Stop();
                Level?.ResumeGameTime();
                break;
            case "ANIMATOR":
                Playback?.Play();
                break;
            default:
                Kernel.Log.Error("Invalid controller name: " + _controllerName);
                break;
        }

        Finish();
    }

    public override void Undo()
    {
        base.Undo();
        Playback?.Stop();
        Level?.ResumeGameTime();
    }
}
