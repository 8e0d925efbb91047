using System.Globalization;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Sound;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;
using Vantorra.Logic;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Who wants to be the player's friend. Several wait as small pictures; each has his own time.</summary>
internal sealed class FriendItem
{
    private const string Screen = "加好友提示弹窗";

    private readonly List<Asking> _invitePersonItemList = [];
    private readonly RequestCard _card;
    private readonly FriendRequestParts _parts;
    private Asking? _curInvitePerson;

    public FriendItem(RequestParts card, FriendRequestParts parts)
    {
        _parts = parts;
        _card = new RequestCard(card) { OnAnswer = (isYes, _, _) => Answer(isYes) };
        parts.BtnIgnore.Clicked.Add(() => Forget(_curInvitePerson));
    }

    private static IGamingPeripheralSystem? Lobby => Kernel.Inst.GetModule<IGamingPeripheralSystem>();

    public void Add(UserBaseInfo person)
    {
        // Who asks twice only gets new time.
        if (_invitePersonItemList.Find(asking => asking.Person.Uid == person.Uid) is { } known)
        {
            known.Arrived = TimeUtil.GetServerTimestamp();
            return;
        }

        InvitePersonItemParts face = new(SceneObject.Instantiate(_parts.InvitePersonItem.Root.SceneObject, _parts.Mask).Transform);
        face.Root.SceneObject.SetActive(true);
        Asking asking = new(person, face.Root.SceneObject) { Arrived = TimeUtil.GetServerTimestamp() };
        face.ImgAvatar.Sprite = CommonPlayerHeadItem.FaceOf(person.Uid, person.HeadImg);
        face.BtnSelect.Clicked.Add(() => Select(asking));
        _invitePersonItemList.Add(asking);
        Select(_curInvitePerson ?? asking);
        Sounds.Play(ControlSounds.ToastOpen);
        ThinkingDataImp.TrackAppViewScreen(Screen);
    }

    /// <summary>The one who is shown is refused when his time is over; the others go unanswered and can still be found among the requests.</summary>
    public void Update()
    {
        _card.Update();
        long now = TimeUtil.GetServerTimestamp();
        for (int i = _invitePersonItemList.Count - 1; i >= 0; i--)
        {
            Asking asking = _invitePersonItemList[i];
            if (asking != _curInvitePerson && now - asking.Arrived >= RequestCard.WaitTime)
            {
                Forget(asking);
            }
        }
    }

    private void Select(Asking asking)
    {
        _curInvitePerson = asking;
        _card.Show(asking.Person.Uid, asking.Person.Nickname, asking.Person.Gender, "InvitationInFreeRoamPanel_1", asking.Arrived);
        bool areSeveral = _invitePersonItemList.Count > 1;
        _parts.List.SceneObject.SetActive(areSeveral);
        if (areSeveral)
        {
            _parts.ImgSelect.SetParent(asking.Face.Transform, keepWorldPose: false);
            _parts.ImgSelect.AnchoredPosition = default;
        }
    }

    private void Answer(bool isYes)
    {
        if (_curInvitePerson is not { } asking)
        {
            return;
        }

        Forget(asking);
        int uid = asking.Person.Uid;
        if (isYes)
        {
            Lobby?.AcceptFriendQuest(uid, () =>
            {
                Kernel.Inst.GetModule<ISdk>()?.TrackEvent("ConfirmFriend", new()
                {
                    ["source"] = "game_type_1099",
                    ["rid"] = (Kernel.Inst.GetModule<IGamePlay>()?.RoomInfo?.Rid ?? 0).ToString(CultureInfo.InvariantCulture),
                    ["to_uid"] = uid.ToString(CultureInfo.InvariantCulture),
                });
                Told(true, "InvitationInFreeRoamPanel.cs_2");
            });
        }
        else
        {
            Lobby?.RejectFriendQuest(uid, () => Told(false, "InvitationInFreeRoamPanel.cs_1"));
        }
    }

    private static void Told(bool isYes, string term)
    {
        ThinkingDataImp.ModeTypeTrackAppClick(Screen, isYes ? "同意" : "拒绝", -1);
        InGameTrackUtil.ResponseInvitation(isYes, isJoin: false, isfriend: true);
        Tip.Show(Texts.Of(term));
        Lobby?.FetchFriendList(static () => Kernel.Event.Invoke(UIEventName.UpdateFriendList));
    }

    private void Forget(Asking? asking)
    {
        if (asking is null || !_invitePersonItemList.Remove(asking))
        {
            return;
        }

        _parts.ImgSelect.SetParent(_parts.List, keepWorldPose: false);
        EngineObject.Destroy(asking.Face);
        _curInvitePerson = _curInvitePerson == asking ? null : _curInvitePerson;
        if (_invitePersonItemList.Count == 0)
        {
            _card.Hide();
        }
        else
        {
            Select(_curInvitePerson ?? _invitePersonItemList[0]);
        }
    }

    private sealed class Asking(UserBaseInfo person, SceneObject face)
    {
        public UserBaseInfo Person { get; } = person;

        /// <summary>The small picture.</summary>
        public SceneObject Face { get; } = face;

        /// <summary>Server time in milliseconds.</summary>
        public long Arrived { get; set; }
    }
}
