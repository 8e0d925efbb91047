using Qavi;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamingPeripheralSystem.Friend;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who wants to be a friend, the newest first.</summary>
public partial class FriendRequestPanel
{
    private static FriendModule Friends => GamingPeripheralSystem.Instance.GetModule<FriendModule>()!;

    protected override void Initialize()
    {
        LoopList.Init(0, OnUpdateLoopList);
        TsfNoData.SetActive(false);
        this.Listen(UIEventName.UpdateFriendList, RefreshList);
    }

    protected override GameTask<bool> OnOpen()
    {
        Friends.FetchRequestFriendList(RefreshList);
        return base.OnOpen();
    }

    protected override void OnEventCloseBtnClickAction() => Close();

    private void RefreshList()
    {
        if (!DestroyToken.IsCancellationRequested)
        {
            int count = Friends.GetFriendRequestInfoCount();
            LoopList.SetCount(count);
            LoopList.Redraw();
            TsfNoData.SetActive(count == 0);
        }
    }

    private ListRow? OnUpdateLoopList(RecycledList list, int index)
    {
        if (index >= Friends.GetFriendRequestInfoCount())
        {
            return null;
        }

        ListRow row = list.NewRow(nameof(FriendRequestItem));
        FriendRequestItem item = row.Item<FriendRequestItem>(made =>
        {
            made.SetAcceptAction(OnClickAcceptReq);
            made.SetRejectAction(OnClickRejectReq);
        });

        item.UpdateData(Friends.GetFriendRequestInfo(index));
        return row;
    }

    private void OnClickAcceptReq(FriendRequestItem row)
    {
        if (Friends.IsFriendFull())
        {
            Tip.Show(Texts.Of("FriendRequestPanel.cs_1"));
            return;
        }

        int uid = row.Uid;
        Friends.AcceptFriendQuest(uid, _ =>
        {
            InvitationForGamePanel.TrackConfirmFriend(uid);
            Settle(uid, "InvitationInFreeRoamPanel.cs_2");
            Friends.FetchFriendList(null);
        });
    }

    private void OnClickRejectReq(FriendRequestItem row)
    {
        int uid = row.Uid;
        Friends.RejectFriendQuest(uid, _ =>
        {
            Kernel.Event.Invoke(UIEventName.OnRejectFriend, uid);
            Settle(uid, "InvitationInFreeRoamPanel.cs_1");
        });
    }

    private void Settle(int uid, string tip)
    {
        Tip.Show(Texts.Of(tip));
        Friends.RemoveFriendReqByUid(uid);
        RefreshList();
    }
}
