using Tovan.Core;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Joins the convoy of the driver ahead. Whoever follows has no wheel: the convoy drives his car.</summary>
internal sealed class FollowButton : ControlSection
{
    /// <summary>Looking for who is ahead ten times a second is enough.</summary>
    private const float SecondsBetweenLooks = 0.1f;

    private float _wait;
    private int readyToFollowUid;

    public FollowButton(GameInputControllerPanel panel) : base(panel)
    {
        panel.BtnFollow.Clicked.Add(OnFollowCar);
        Show(panel.BtnFollow, false);
        this.Listen(GameplayEvent.SET_FORMATION_ROLE, SetFollowUI);
    }

    public override void OnUpdate(float dt)
    {
        _wait -= dt;
        if (_wait <= 0 && GameInputControllerPanel.IsFreeRoam)
        {
            _wait = SecondsBetweenLooks;
            readyToFollowUid = DriversAhead.ToFollow();
            Show(Panel.BtnFollow, readyToFollowUid > 0);
        }
    }

    private void OnFollowCar()
    {
        if (readyToFollowUid > 0)
        {
            GameLogicConnection.Inst?.RequestJoinFollowGroup(readyToFollowUid, () => SetFollowUI(FormationRole.Teammate), OnRefused);
            Kernel.Event.Invoke(EventName.CLICK_FOLLOW_FORMATION);
        }
    }

    private static void OnRefused(RejectFollowReason reason) => Tip.Show(Texts.Of(reason switch
    {
        RejectFollowReason.RejectFollowReasonConvoyFull => "GameFreeRoamPanel.cs_19",
        RejectFollowReason.RejectFollowReasonDriverLeft => "GameFreeRoamPanel.cs_18",
        RejectFollowReason.RejectFollowReasonTooFar => "GameFreeRoamPanel.cs_6",
        _ => "GameFreeRoamPanel.cs_3",
    }));

    private void SetFollowUI(FormationRole role)
    {
        bool drives = role != FormationRole.Teammate;
        Show(Panel.Direction, drives);
        Show(Panel.Drive, drives);
        if (!drives)
        {
            Show(Panel.BtnFollow, false);
            Show(Panel.BtnReset, false);
        }
    }
}
