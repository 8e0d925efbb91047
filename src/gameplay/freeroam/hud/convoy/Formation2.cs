using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The player's convoy: its faces in the order of the cars, and what he may do in it.</summary>
internal sealed class Formation2 : RoamSection
{
    /// <summary>Seconds between two wishes to lead.</summary>
    private const float _cooldown = 10;

    private readonly List<FormationItem> _items = [];
    private readonly UserItem _userItem;

    /// <summary>Where the one crown waits between two convoys.</summary>
    private readonly Transform? _crownHome;
    private float _timeRemaining;
    private string? _leader;

    public Formation2(GameFreeRoamPanel panel) : base(panel)
    {
        _userItem = new UserItem(panel);
        _crownHome = panel.Follow.Parent;
        panel.AutoReject.Changed.Add(static isOn =>
        {
            ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "自动拒绝替代申请", -1);
            GameLogicConnection.Inst?.RequestUpdateAutoRejectExchangeFollowTeamLeader(isOn, null, null);
        });
        panel.LeaderLeaves.Clicked.Add(Leave);
        panel.MemberLeaves.Clicked.Add(Leave);
        panel.Replace.Clicked.Add(AskForLead);
        this.Listen(EventName.ON_MY_FORMATION_CHANGE, (_, _) => Refresh());
        this.Listen(EventName.ON_MY_FORMATION_MEMBER_REPLACE, (_, _, _) => Refresh());
        this.Listen(EventName.ON_MY_FORMATION_LEADER_CHANGE, Refresh);
        this.Listen(EventName.PUSH_FOLLOW_GROUP_THUMB_UP, (uid, _) => _items.Find(item => item.Uid == uid)?.ShowThumbUp(DestroyToken).Forget());
    }

    public override void SetRole(FormationRole role)
    {
        Panel.Formation.SetActive(role != FormationRole.None);
        Panel.LeaderView.SetActive(role == FormationRole.Leader);
        Panel.MemberView.SetActive(role == FormationRole.Teammate);
        _userItem.Hide();

        // The server remembers it beyond the convoy.
        Panel.AutoReject.SetSilently(DataUtils.MyData?.PlayerPrivateData.AutoRejectExchangeFollowTeamLeader.Value == true);
        Refresh();
    }

    public override void OnUpdate(float dt)
    {
        _timeRemaining = Math.Max(0, _timeRemaining - dt);
        _userItem.Update();

        // Names arrive after the people do.
        if (_items.Count > 0 && DataUtils.followData?.MyTeam() is { } convoy)
        {
            ShowLeader(convoy);
        }
    }

    private static void Leave()
    {
        if (DataUtils.followData is { } convoys)
        {
            convoys.IsLeaving = true;
        }

        GameLogicConnection.Inst?.RequestLeaveFollowGroup(null);
    }

    /// <summary>Faces stay where they are as long as the same people drive there.</summary>
    private void Refresh()
    {
        int count = 0;
        if (Panel.Role != FormationRole.None && DataUtils.followData?.MyTeam() is { } convoy)
        {
            foreach (int uid in convoy.MemberList)
            {
                if (count == _items.Count)
                {
                    _items.Add(new FormationItem(SceneObject.Instantiate(Panel.FormationItem.SceneObject, Panel.FormationItem.Parent), _userItem));
                }

                _items[count++].Show(uid);
            }

            ShowLeader(convoy);
        }

        if (count == 0)
        {
            // Else it would go with the leader's face.
            Panel.Follow.SetParent(_crownHome, keepWorldPose: false);
            Panel.Follow.SetActive(false);
        }

        for (int i = _items.Count - 1; i >= count; i--)
        {
            EngineObject.Destroy(_items[i].Root);
            _items.RemoveAt(i);
        }
    }

    private void ShowLeader(FollowTeamInfoModelData convoy)
    {
        if (Panel.Follow.Parent != _items[0].Root.Transform)
        {
            Panel.Follow.SetParent(_items[0].Root.Transform, keepWorldPose: false);
            Panel.Follow.AnchoredPosition = default;
            Panel.Follow.SetActive(true);
        }

        if (DataUtils.GetPlayer(convoy.LeaderUid)?.Nickname is { } nickname && nickname != _leader)
        {
            _leader = nickname;
            Panel.LeaderName.Value = RichText.Format($"<color=#ffffff>{Texts.Of("GameFreeRoamPanel_16")}</color> {{0}}", RichText.Escape(nickname));
        }
    }

    private void AskForLead()
    {
        ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "替代", -1);
        if (_timeRemaining > 0)
        {
            Tip.Show(Texts.Of("GameFreeRoamPanel.cs_13"));
            return;
        }

        _timeRemaining = _cooldown;
        GameLogicConnection.Inst?.RequestExchangeFollowTeamLeader(static () => Tip.Show(Texts.Of("GameFreeRoamPanel.cs_2")), static () => Tip.Show(Texts.Of("GameFreeRoamPanel.cs_3")));
    }
}
