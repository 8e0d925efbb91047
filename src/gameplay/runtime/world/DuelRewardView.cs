using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The cars on offer after a duel, for those who may choose one.</summary>
public class DuelRewardView : BaseView<PKRewardInfoV2ModelData, PKRewardInfoV2>
{
    private bool IsForSelf => bindDataObject is { } reward && DataUtils.MyData is { } self && reward.ValidUids.Contains(self.Uid);

    public override void OnInit(PKRewardInfoV2ModelData? data)
    {
        base.OnInit(data);
        ShowSelection();
        data?.AddUpdateImmediatelyEvent(OnUpdateImmediatelyEvent);
    }

    public override void OnRemove()
    {
        bindDataObject?.RemoveUpdateImmediatelyEvent(OnUpdateImmediatelyEvent);
        base.OnRemove();
    }

    public void ShowSelection()
    {
        if (IsForSelf)
        {
            Kernel.Event.Invoke(GameplayEvent.SHOW_PK_REWARD, bindDataObject!);
        }
    }

    private void OnUpdateImmediatelyEvent(PKRewardInfoV2ModelData reward)
    {
        if (IsForSelf)
        {
            Kernel.Event.Invoke(EventName.SHOW_PK_REWARDUPDATE);
        }
    }
}
