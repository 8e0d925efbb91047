using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <content>What the display shows of the player.</content>
public partial class SelfPlayerView
{
    private PoisonDamage? _poisonDmgComp;

    protected override void OnPlayerGoldChange(int pre, int cur)
    {
        if (pre < 1)
        {
            Kernel.Event.Invoke(EventName.UPDATE_PLAYER_GOLD, cur);
        }
        else
        {
            Kernel.Event.Invoke(EventName.SHOW_PLAYER_GOLD_CHANGE, cur - pre);
        }
    }

    protected override void OnPlayerStraightWinChange(int pre, int cur) => Kernel.Event.Invoke(EventName.UPDATE_PLAYER_STRAIGHT_WIN, pre, cur);

    protected virtual void LoadSelfPoisonDamage()
    {
        _poisonDmgComp = carObject!.AddComponent<PoisonDamage>();
        _poisonDmgComp.Init(Data().Hp, DataUtils.configData?.PlayerMaxHp ?? 100, isSelfPlayer: true);
    }

    private void UnLoadSelfPoisonDamage()
    {
        EngineObject.Destroy(_poisonDmgComp);
        _poisonDmgComp = null;
    }

    private void OnHPValueChange(int pre, int cur)
    {
        if (_poisonDmgComp)
        {
            _poisonDmgComp.SetServerHp(cur);
        }
    }
}
