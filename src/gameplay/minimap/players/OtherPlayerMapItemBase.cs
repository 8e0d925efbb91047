using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Another player on one of the maps. It has an item for each of his looks, and shows one.</summary>
public abstract class OtherPlayerMapItemBase : Component
{
    protected readonly Dictionary<EOtherPlayerMinimapItemState, MinimapItem> _items = [];

    protected bool _isMarked;

    private int _uid;
    private OtherPlayerMapItemBase? _bigmapItem;

    public EOtherPlayerMinimapItemState ItemState { get; protected set; }

    public MinimapItem? Current { get; protected set; }

    public virtual void Init()
    {
    }

    /// <summary>Whose it is, is known now.</summary>
    public virtual void OnActive()
    {
    }

    /// <summary>For an item of the small map: the player's item on the big one takes each of its looks.</summary>
    public void LinkBigMapItem(OtherPlayerMapItemBase? item) => _bigmapItem = item;

    public void SetState(EOtherPlayerMinimapItemState state)
    {
        Show(state);
        if (_bigmapItem is { IsDestroyed: false } big)
        {
            big.SetState(state);
        }
    }

    public void SetMinimapItemSprite(EOtherPlayerMinimapItemState state, Sprite sp)
    {
        if (GetMinimapItem(state) is { IsDestroyed: false } item)
        {
            item.Sprite = sp;
        }

        if (_bigmapItem is { IsDestroyed: false } big)
        {
            big.SetMinimapItemSprite(state, sp);
        }
    }

    public virtual void SetTrace()
    {
        if (ItemState <= EOtherPlayerMinimapItemState.PkingWithSelf)
        {
            SetState(ItemState + (int)EOtherPlayerMinimapItemState.TraceNormal);
        }
    }

    public virtual void SetUnTrace()
    {
        if (ItemState is >= EOtherPlayerMinimapItemState.TraceNormal and <= EOtherPlayerMinimapItemState.TracePking)
        {
            SetState(ItemState - (int)EOtherPlayerMinimapItemState.TraceNormal);
        }
    }

    public virtual void SetCamera(MinimapCamera? camera)
    {
        foreach (MinimapItem item in SceneObject.GetComponentsInChildren<MinimapItem>(includeInactive: true))
        {
            item.Camera = camera;
        }

        foreach (MinimapText text in SceneObject.GetComponentsInChildren<MinimapText>(includeInactive: true))
        {
            text.Camera = camera;
        }
    }

    public virtual bool IsInPK() => ItemState is EOtherPlayerMinimapItemState.PkingWithSelf or EOtherPlayerMinimapItemState.PkingWithTeammate or EOtherPlayerMinimapItemState.TracePking;

    public virtual void BeMarked() => _isMarked = true;

    public virtual void UnMarked() => _isMarked = false;

    public MinimapItem? GetMinimapItem(EOtherPlayerMinimapItemState state) => _items.GetValueOrDefault(state);

    /// <summary>Keeps the player in view at the edge of a map.</summary>
    public void AddMinimapItemToBeHighlighted(MinimapView minimapRenderer)
    {
        foreach (MinimapItem item in _items.Values)
        {
            minimapRenderer.Keep(item);
        }
    }

    public void SetUid(int uid) => _uid = uid;

    public int GetUid() => _uid;

    public void DoActive() => OnActive();

    protected override void OnCreated()
    {
        Init();
        foreach (MinimapItem item in _items.Values)
        {
            item.SceneObject.SetActive(false);
        }

        SetState(EOtherPlayerMinimapItemState.Normal);
    }

    protected virtual void Show(EOtherPlayerMinimapItemState state)
    {
        ItemState = state;
        foreach ((EOtherPlayerMinimapItemState known, MinimapItem item) in _items)
        {
            item.SceneObject.SetActive(known == state);
            Current = known == state ? item : Current;
        }
    }

    /// <summary>Tells that the car has come onto the small map, or left it.</summary>
    protected void TellCar(bool isShown)
    {
        if (SceneObject.GetComponentInParent<ICar>(includeInactive: true) is { } car)
        {
            Kernel.Event.Invoke(GameplayEvent.ON_ENEMY_MINIMAP_ITEM_CHANGE, isShown, car);
        }
    }

    protected MinimapItem? ItemAt(string child) => Transform.Find(child)?.GetComponent<MinimapItem>();
}
