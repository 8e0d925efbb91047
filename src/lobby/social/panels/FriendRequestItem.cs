using Tovan.Engine;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Somebody who wants to be a friend.</summary>
public sealed class FriendRequestItem : UIItem
{
    private readonly PersonAvatarStateItem _avatar = new();
    private Action<FriendRequestItem>? _acceptAction;
    private Action<FriendRequestItem>? _rejectAction;

    public int Uid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        FriendRequestItemParts parts = new(transform);
        _avatar.SetRefrence(parts.PersonAvatarItem_State.Root);
        parts.BtnAccept.Clicked.Add(OnClickAccept);
        parts.BtnReject.Clicked.Add(OnClickReject);
    }

    public void UpdateData(FriendRequestInfo request)
    {
        base.UpdateData(request);
        Uid = request.FriendInfo.UserBaseInfo.Uid;
        _avatar.UpdateData(request.FriendInfo, true);
    }

    public void SetAcceptAction(Action<FriendRequestItem>? action) => _acceptAction = action;

    public void SetRejectAction(Action<FriendRequestItem>? action) => _rejectAction = action;

    public void OnClickAccept() => _acceptAction?.Invoke(this);

    public void OnClickReject() => _rejectAction?.Invoke(this);
}
