using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>After the first lessons: their reward.</summary>
public sealed class NewbieGuideRewardPopEvent : HallPopEvent
{
    protected override void OnExcute() => Show().Forget();

    private async GameTask Show()
    {
        try
        {
            if (Kernel.Inst.GetModule<INewbieGuideManager>() is { IsCompletedGuide: true, IsReceivedReward: false } guide)
            {
                guide.StartNewStep(144);
                guide.CompleteCurStep(1);
                guide.ShowRewards();
                await PanelWaits.UntilClosed(PanelName.TutorialRewardPanel);
                if (guide.IsReceivedReward)
                {
                    await PanelWaits.UntilClosed(PanelName.CommonRewardsShowPanel);
                    Kernel.Event.Invoke(EventName.GarageUpdateCarList);
                }
            }
        }
        finally
        {
            Complete(true);
        }
    }
}
