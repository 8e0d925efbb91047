using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A thing that the player gets or may get, as a card. <see cref="Setup"/> or <see cref="Bind"/> comes before all else.</summary>
public abstract class BaseCommonItem
{
    public RectTransform rectTransform { get; protected set; } = null!;

    public CommonItemData? itemData { get; protected set; }

    /// <summary>Makes the card under a parent.</summary>
    public abstract void Setup(RectTransform parent, float scale);

    /// <summary>Takes a card that there is.</summary>
    public abstract void Bind(RectTransform rtf);

    public virtual void SetUIRefrence(RectTransform rtf) => Bind(rtf);

    public virtual void Show(CommonItemData data)
    {
        itemData = data;
        RefreshUI();
    }

    public abstract void RefreshUI();

    public virtual void OnDestroy() => EngineObject.DestroyNow(rectTransform.SceneObject);

    public abstract void ActiveChildren(bool active);
}
