using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Enums;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Keeps one kind of marks on both maps.</summary>
public abstract class MinimapControler
{
    /// <summary>What the controller listens to, it hears as long as this is on: <c>Registry.ListenWhileEnabled(…)</c>.</summary>
    protected internal MinimapItemMgr Registry { get; internal set; } = null!;

    /// <summary>Marks without a car of their own hang here.</summary>
    protected Transform RootTransform => Registry.Transform;

    protected MinimapCamera? MinimapCamera => Registry.MinimapCamera;

    protected MinimapItem? SelfPlayer => Registry.SelfPlayer;

    public virtual void Init()
    {
    }

    public virtual void OnEnable()
    {
    }

    public virtual void OnDisable()
    {
    }

    public virtual void Update()
    {
    }

    /// <summary>Ten times a second, in real time.</summary>
    public virtual void UpdateIntervalS()
    {
    }

    /// <param name="icon">None takes the mark away.</param>
    public virtual void MarkPlayer(OtherPlayerMapItemBase? icon)
    {
    }

    public virtual void MarkPlayerByUid(int uid)
    {
    }

    /// <param name="uid">Whose mark it is; of the own goal his place in the team.</param>
    /// <param name="speed">Metres a second, where it matters.</param>
    public virtual void AddMinimapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
    }

    public virtual void AddBigmapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
    }

    /// <summary>A mark that stands at a place of the world, not on a car.</summary>
    protected void Adopt(Component item)
    {
        item.Transform.SetParent(RootTransform);
        if (item is MinimapItem { Map: MapKind.Small } small)
        {
            small.Camera = MinimapCamera;
        }
    }

    protected static void Switch(Component? item, bool isOn)
    {
        if (item is { IsDestroyed: false } && item.SceneObject.ActiveSelf != isOn)
        {
            item.SceneObject.SetActive(isOn);
        }
    }
}
