/*
 * Sends the visibility of the input buttons, the reverse of the flag in Args1, then freezes or
 * recovers the player's car to match, and finishes within the same call.
 */
using cfg;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>Holds the car, or lets it go.</summary>
public sealed class GBChangeFreezeState(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private readonly bool _freeze = Flag(row.Args1);

    public override void Execute()
    {
        base.Execute();
        Kernel.Event.Invoke(EventName.GUIDE_CHANGE_INPUT_BTN_VIS, !_freeze);
        if (_freeze)
        {
            Level?.FreezePlayerCar();
        }
        else
        {
            Level?.RecoverPlayerCar();
        }

        Finish();
    }
}
