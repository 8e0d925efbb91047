using Tovan.Engine.Behaviour;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>The player is looking at a shop's cars: no time for a challenge.</summary>
public sealed class CheckShopOpen : ConditionTask
{
    protected override bool Check() => Kernel.Inst.UI?.ActiveSelf(PanelName.GameShopPanel) == true;
}
