using Tovan.Core;
using Tovan.Core.Single;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>All that stands on the maps of a match. Lives as long as the match.</summary>
/// <remarks>Ask <see cref="Current"/>: asking for the instance makes one, also in the hall.</remarks>
public sealed partial class MinimapItemMgr : MonoBehaviorSingleton<MinimapItemMgr>
{
    public const float refreshIntervalS = 0.1f;

    private const string JoinTargetMode = "join_pk_target_mode";

    private readonly List<(MinimapItem Item, System.Numerics.Vector3 Size)> _allItems = [];
    private readonly List<MinimapText> _allTexts = [];
    private readonly List<MinimapItem> _found = [];
    private readonly List<MinimapText> _foundTexts = [];
    private float _bigMapItemSizeCOEF = 1;
    private float _refreshTimer;
    private MinimapRoute? _minimapRoutes;

    /// <summary>None outside of matches.</summary>
    public static MinimapItemMgr? Current => Exist ? Instance : null;

    public MinimapCamera? MinimapCamera { get; private set; }

    /// <summary>Look with <see cref="TryFindMinimapRoutes"/> first.</summary>
    public MinimapRoute? MinimapRoutes => _minimapRoutes is { IsDestroyed: false } ? _minimapRoutes : null;

    public MinimapLineCombine LineCombine { get; } = new();

    /// <summary>Items for the edge of the small map that came before the display did.</summary>
    public List<MinimapItem> CacheHighlightedItems { get; } = [];

    public Dictionary<EMinimapItemType, MinimapControler> minimapControlers { get; } = [];

    /// <summary>The player's own mark on the small map.</summary>
    public MinimapItem? SelfPlayer => GetMinimapControler<SelfPlayerControler>()?.MinimapItem;

    /// <summary>-1 as long as there is none.</summary>
    public int SelfPlayerId => GetMinimapControler<SelfPlayerControler>()?.Id ?? -1;

    public void AddMinimapItem(EMinimapItemType type, Component minimapItem, int uid = 0, float speed = 0) =>
        AddMinimapItem(type, EMinimapItemSubType.None, minimapItem, uid, speed);

    public void AddMinimapItem(EMinimapItemType type, EMinimapItemSubType subType, Component minimapItem, int uid = 0, float speed = 0) =>
        minimapControlers.GetValueOrDefault(type)?.AddMinimapItem(minimapItem, subType, uid, speed);

    public void AddBigmapItem(EMinimapItemType type, Component minimapItem, int uid = 0, float speed = 0) =>
        AddBigmapItem(type, EMinimapItemSubType.None, minimapItem, uid, speed);

    public void AddBigmapItem(EMinimapItemType type, EMinimapItemSubType subType, Component minimapItem, int uid = 0, float speed = 0)
    {
        if (minimapControlers.GetValueOrDefault(type) is { } controler)
        {
            Resize(minimapItem.SceneObject);
            controler.AddBigmapItem(minimapItem, subType, uid, speed);
        }
    }

    public void RemoveControler(EMinimapItemType type) => minimapControlers.Remove(type);

    public T? GetMinimapControler<T>() where T : MinimapControler
    {
        // SPEED: asked several times a frame; the table has a dozen entries.
        foreach (MinimapControler controler in minimapControlers.Values)
        {
            if (controler is T found)
            {
                return found;
            }
        }

        return null;
    }

    public bool TryFindMinimapRoutes()
    {
        if (_minimapRoutes is not { IsDestroyed: false })
        {
            _minimapRoutes = SceneObject.FindComponent<MinimapRoute>();
        }

        return _minimapRoutes is not null;
    }

    /// <summary>Shows the way to a goal on both maps; none takes it away.</summary>
    public void LeadTo(Transform? goal)
    {
        if (TryFindMinimapRoutes())
        {
            _minimapRoutes!.Destination = goal;
            _minimapRoutes.Recompute();
        }
    }

    /// <summary>The big map shows less of the world in free roam, and its marks are smaller there.</summary>
    public void SetBigMapSizeCOEF(float coef)
    {
        float change = coef / _bigMapItemSizeCOEF;
        _bigMapItemSizeCOEF = coef;
        _allItems.RemoveAll(static entry => !entry.Item);
        foreach ((MinimapItem item, System.Numerics.Vector3 size) in _allItems)
        {
            item.Size = size * coef;
            item.Offset *= change;
        }

        _allTexts.RemoveAll(static text => !text);
        foreach (MinimapText text in _allTexts)
        {
            text.Size *= change;
            text.Offset *= change;
        }
    }

    /// <summary>Of what the controllers make themselves, too.</summary>
    internal void Resize(SceneObject made)
    {
        _found.Clear();
        made.GetComponentsInChildren(_found, includeInactive: true);
        foreach (MinimapItem item in _found)
        {
            if (item.Map == MapKind.Big)
            {
                _allItems.Add((item, item.Size));
                item.Size *= _bigMapItemSizeCOEF;
                item.Offset *= _bigMapItemSizeCOEF;
            }
        }

        _foundTexts.Clear();
        made.GetComponentsInChildren(_foundTexts, includeInactive: true);
        foreach (MinimapText text in _foundTexts)
        {
            if (text.Map == MapKind.Big)
            {
                _allTexts.Add(text);
                text.Size *= _bigMapItemSizeCOEF;
                text.Offset *= _bigMapItemSizeCOEF;
            }
        }
    }

    /// <returns>Whether he is here. If not, the mark before stays.</returns>
    public bool MarkPlayerByUid(int uid)
    {
        if (DataUtils.GetPlayer(uid)?.GetCar() is null)
        {
            return false;
        }

        PlayPlace.Chosen = null;
        ClearMarkOnServer();

        // First the event: it takes all marks away.
        Kernel.Event.Invoke(EventName.UI_ShowCustomDestination, (int)EMarkPointType.OtherPlayer, default(System.Numerics.Vector3), uid);
        foreach (MinimapControler controler in minimapControlers.Values)
        {
            controler.MarkPlayerByUid(uid);
        }

        return true;
    }

    public void MarkPlayer(OtherPlayerMapItemBase? icon)
    {
        foreach (MinimapControler controler in minimapControlers.Values)
        {
            controler.MarkPlayer(icon);
        }
    }

    public override bool GetDontDestroyOnLoad() => false;

    protected override void OnCreated()
    {
        TryFindMinimapRoutes();
        Add(EMinimapItemType.EnemyPlayer, new EnemyMinimapControler());
        Add(EMinimapItemType.TeammatePlayer, new TeammatePlayersControler());
        Add(EMinimapItemType.TeammatePkEndPoint, new TeammatePkEndPointControler());
        Add(EMinimapItemType.TeammateMarkPoint, new TeammateMarkPointControler());
        Add(EMinimapItemType.PkDest, new PkDestMinimapControler());
        Add(EMinimapItemType.Airdrop, new AirdropsControler());
        Add(EMinimapItemType.Shop, new ShopsControler());
        Add(EMinimapItemType.MarkPoint, new MarkPointControler());
        Add(EMinimapItemType.SelfPlayer, new SelfPlayerControler());
        Add(EMinimapItemType.FreeRoamPlayer, new FreeRoamMinimapControler());

        // 1: only team mates may join a duel, so only their circles say something; 2: only opponents.
        int joinTarget = Kernel.Inst.GetModule<IGamePlay>()?.GetRoomSettingValue(JoinTargetMode) ?? 0;
        if (joinTarget != 2)
        {
            Add(EMinimapItemType.TeammatePkCircle, new TeammatePkCircleControler());
        }

        if (joinTarget != 1)
        {
            Add(EMinimapItemType.EnemyPkCircle, new EnemyPkCircleControler());
        }

        foreach (MinimapControler controler in minimapControlers.Values)
        {
            controler.Init();
        }
    }

    protected override void OnEnabled()
    {
        foreach (MinimapControler controler in minimapControlers.Values)
        {
            controler.OnEnable();
        }

        this.ListenWhileEnabled(EventName.ON_SELF_PLAYER_OUT, OnSelfPlayerOut);
        this.ListenWhileEnabled(GameplayEvent.CreateMinimapCamera, OnCreateMinimapCamera);
        this.ListenWhileEnabled(GameplayEvent.UI_AddMInimapItemToBeHighlightedNonePlayer, OnAddItemToBeHighlighted);
        ListenToMarks();
    }

    protected override void OnDisabled()
    {
        foreach (MinimapControler controler in minimapControlers.Values)
        {
            controler.OnDisable();
        }
    }

    protected override void OnFrame()
    {
        foreach (MinimapControler controler in minimapControlers.Values)
        {
            controler.Update();
        }

        if (_refreshTimer > refreshIntervalS)
        {
            _refreshTimer = 0;
            foreach (MinimapControler controler in minimapControlers.Values)
            {
                controler.UpdateIntervalS();
            }
        }

        _refreshTimer += Clock.UnscaledDeltaTime;
    }

    private void Add(EMinimapItemType type, MinimapControler controler)
    {
        controler.Registry = this;
        minimapControlers.Add(type, controler);
    }

    private void OnSelfPlayerOut() => LeadTo(null);

    private void OnCreateMinimapCamera(MinimapCamera camera) => MinimapCamera = camera;

    private void OnAddItemToBeHighlighted(MinimapItem item)
    {
        if (Kernel.Inst.UI?.ActiveSelf(PanelName.GameHUDPanel) != true)
        {
            CacheHighlightedItems.Add(item);
        }
    }
}
