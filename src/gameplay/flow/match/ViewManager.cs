using Google.Protobuf;
using Tovan.StateSync;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The views of a match, those at hand that are asked for often, and the rhythm in which cars report where they are.</summary>
public abstract class ViewManager : StateSync.ViewManager
{
    protected SelfPlayerView? _selfPlayerView;
    protected CarPackView? _carPackView;

    private readonly Dictionary<int, AIPlayerView> _aiPlayerViews = [];

    /// <summary>Physics steps in which cars could report.</summary>
    private int _updateCounter;

    public DuelViewSelf? selfDuelView { get; set; }

    /// <summary>By team; a duel stands under both of its teams.</summary>
    public Dictionary<int, DuelView> TeamDuelViews { get; } = new(50);

    public SelfPlayerView? GetSelfPlayerView() => _selfPlayerView;

    public CarPackView? GetCarPackView() => _carPackView;

    /// <summary>Only of those whose cars this client may steer.</summary>
    public PlayerView? GetPlayerView(int uid) =>
        _selfPlayerView?.Uid() == uid ? _selfPlayerView : _aiPlayerViews.GetValueOrDefault(uid);

    /// <summary>Reports a car's place at once, so that the server knows it before a message that depends on it.</summary>
    public void TrySendPosInfo(int uid) => GetPlayerView(uid)?.TrySendPosInfo(_selfUid);

    public override void OnFixedUpdate(float dt)
    {
        base.OnFixedUpdate(dt);
        if (!isStart || !canSyncViews)
        {
            return;
        }

        _selfPlayerView?.TrySendPosInfo(_selfUid, _updateCounter);
        foreach (AIPlayerView view in _aiPlayerViews.Values)
        {
            view.TrySendPosInfo(_selfUid, _updateCounter);
        }

        _updateCounter++;
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        _selfPlayerView = null;
        _carPackView = null;
        selfDuelView = null;
        TeamDuelViews.Clear();
        _aiPlayerViews.Clear();
    }

    protected override bool IsPlayerType(int dataType) => dataType == DataType.Player;

    /// <summary>Whether the removed thing left something at hand.</summary>
    protected override void DestroyViewAndClearByType(int dataType, IBaseObject data, IBaseView view)
    {
        switch (data)
        {
            case PKMatchInfoModelData duel:
                if (selfDuelView == view)
                {
                    selfDuelView = null;
                }

                // A newer duel of the same team may stand there already.
                ForgetDuel(duel.SourceTeam, view);
                ForgetDuel(duel.TargetTeam, view);
                break;
            case PlayerModelData player:
                if (_selfPlayerView == view)
                {
                    _selfPlayerView = null;
                }

                _aiPlayerViews.Remove(player.Uid);
                break;
        }
    }

    protected PlayerView Keep(PlayerModelData player, PlayerView view)
    {
        if (view is SelfPlayerView self)
        {
            _selfPlayerView = self;
        }
        else if (view is AIPlayerView driver)
        {
            _aiPlayerViews[player.Uid] = driver;
        }

        return view;
    }

    protected DuelView Keep(PKMatchInfoModelData duel, DuelView view)
    {
        selfDuelView = view as DuelViewSelf ?? selfDuelView;
        TeamDuelViews[duel.SourceTeam] = view;
        TeamDuelViews[duel.TargetTeam] = view;
        return view;
    }

    /// <summary>Lets a view that has just been made show its data.</summary>
    protected static BaseView<TData, TMessage> Start<TData, TMessage>(BaseView<TData, TMessage> view, TData? data)
        where TData : BaseObject<TData, TMessage>
        where TMessage : class, IMessage
    {
        view.OnInit(data);
        return view;
    }

    private void ForgetDuel(int team, IBaseView view)
    {
        if (TeamDuelViews.GetValueOrDefault(team) == view)
        {
            TeamDuelViews.Remove(team);
        }
    }
}
