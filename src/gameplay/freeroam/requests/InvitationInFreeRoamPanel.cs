using Tovan.Core;
using Tovan.Core.Utils;
using Tovan.Engine.Sound;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using Vantorra.Logic;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What others want of the player while he drives: a duel, the lead of his convoy, his friendship.</summary>
public sealed partial class InvitationInFreeRoamPanel
{
    private RequestCard _pkItem = null!;
    private RequestCard _exchangeLeaderItem = null!;
    private FriendItem _friendItem = null!;

    /// <summary>The duel that the card asks for.</summary>
    private int _duel;

    /// <summary>Who wants to lead.</summary>
    private int _candidate;

    protected override void Initialize()
    {
        _pkItem = new RequestCard(Invitation_PK) { OnAnswer = AnswerDuel };
        _exchangeLeaderItem = new RequestCard(Invitation_ExchangeLeader) { OnAnswer = AnswerLeader };
        _friendItem = new FriendItem(Invitation_Friend, FriendRequest);
        this.Listen(NetEvent.FRIEND_REQ_INVITATION, request => _friendItem.Add(request.FriendInfo.UserBaseInfo));
        this.Listen(EventName.PUSH_INVITE_PK, uid =>
        {
            _duel = FreeRoam.PlayManager.Ins?.data.MyDuelData?.PkId ?? 0;
            Show(_pkItem, uid, "InvitationInFreeRoamPanel.cs_8");
        });
        this.Listen(EventName.PUSH_INVITE_EXCHANGE_LEADER, uid =>
        {
            _candidate = uid;
            Show(_exchangeLeaderItem, uid, "InvitationInFreeRoamPanel.cs_7");
        });
        this.Listen(EventName.PUSH_REJECT_PK, (duel, _) =>
        {
            // Others' duels are refused as well.
            if (duel == _duel)
            {
                _pkItem.Hide();
            }
        });
    }

    protected override void OnUpdate(float dt)
    {
        if (_exchangeLeaderItem.IsShown && DataUtils.followData?.IsInMyTeam(_candidate) != true)
        {
            // He has left the convoy, or there is none any more.
            _exchangeLeaderItem.Hide();
        }

        if (_pkItem.IsShown && (FreeRoam.PlayManager.Ins?.data.MyDuelData is not { } duel || duel.PkId != _duel))
        {
            // Nobody is asking any more.
            _pkItem.Hide();
        }

        _pkItem.Update();
        _exchangeLeaderItem.Update();
        _friendItem.Update();
    }

    private static void Show(RequestCard card, int uid, string term)
    {
        if (DataUtils.GetPlayer(uid) is PlayerModelData player)
        {
            card.Show(uid, player.Nickname, player.Gender, term, TimeUtil.GetServerTimestamp());
            Sounds.Play(ControlSounds.ToastOpen);
        }
    }

    private void AnswerDuel(bool isYes, Action onReply, Action onRefusal)
    {
        if (GameLogicConnection.Inst is not { } connection)
        {
            onRefusal();
            return;
        }

        connection.RequestResponseFreeRoamPkRequest(_duel, isYes, () => Say(isYes ? "4" : "3", onReply), onRefusal);
    }

    private void AnswerLeader(bool isYes, Action onReply, Action onRefusal)
    {
        if (GameLogicConnection.Inst is not { } connection)
        {
            onRefusal();
            return;
        }

        connection.RequestResponseExchangeFollowTeamLeader(isYes, () => Say(isYes ? "6" : "5", onReply), onRefusal);
    }

    private static void Say(string text, Action onReply)
    {
        onReply();
        Tip.Show(Texts.Of("InvitationInFreeRoamPanel.cs_" + text));
    }
}
