using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Raises its event when its element is clicked, then lets the click sound be heard.</summary>
public class UIEventBindClick : UIEventBind, IPointerClick
{
    private Selectable? m_Selectable;

    /// <summary>Told when a clickable element is set up.</summary>
    public static Action<UIEventBindClick>? InitEvent { get; set; }

    /// <summary>Told after every accepted click.</summary>
    public static Action<UIEventBindClick>? ClickEvent { get; set; }

    /// <summary>A click that ends a drag does not count.</summary>
    public bool SkipWhenDrag { get; set; }

    /// <summary>The control that can be switched off; the one on the same element when the layout names none.</summary>
    public Selectable? Selectable
    {
        get => m_Selectable;
        set => m_Selectable = value;
    }

    public string AudioName { get; set; } = "";

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if ((m_Selectable && !m_Selectable.IsInteractable) || (SkipWhenDrag && pointer.IsDragging))
        {
            return;
        }

        OnUIEvent(pointer);
        Tell(ClickEvent);
    }

    protected virtual void OnUIEvent(PointerEvent pointer)
    {
        if (UIEvent is { } raised)
        {
            UIEventBaseHelper.Invoke(raised);
        }
    }

    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [];

    protected override void OnCreated()
    {
        m_Selectable = m_Selectable ? m_Selectable : GetComponent<Selectable>();
        Tell(InitEvent);
    }

    private void Tell(Action<UIEventBindClick>? listeners)
    {
        if (!App.IsPlaying)
        {
            return;
        }

        try
        {
            listeners?.Invoke(this);
        }
        catch (Exception error)
        {
            Logger.LogError(error);
            throw;
        }
    }
}

/// <summary>A click that carries a value from the layout.</summary>
public abstract class UIEventBindClickWith<T> : UIEventBindClick
{
    public T ExtraParam { get; set; } = default!;

    protected override void OnUIEvent(PointerEvent pointer)
    {
        if (UIEvent is { } raised)
        {
            UIEventBaseHelper.Invoke(raised, ExtraParam);
        }
    }
}

public sealed class UIEventBindClickBool : UIEventBindClickWith<bool>
{
    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [EUIEventParamType.Bool];
}

public sealed class UIEventBindClickInt : UIEventBindClickWith<int>
{
    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [EUIEventParamType.Int];
}

public sealed class UIEventBindClickString : UIEventBindClickWith<string>
{
    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [EUIEventParamType.String];
}
