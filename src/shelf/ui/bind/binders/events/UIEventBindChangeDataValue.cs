/*
 * Raises its UI event after a UIDataBindChange has written its values. OnStarted finds that
 * component and registers Tell as a listener, Tell invokes the event if there is one, and
 * OnDestroyed removes the listener.
 */
namespace QaviBind;

/// <summary>Tells that a <see cref="UIDataBindChange"/> has written its values.</summary>
public sealed class UIEventBindChangeDataValue : UIEventBind
{
    private UIDataBindChange? m_UIDataBindChange;

    /// <summary>The one on the same element when the layout names none.</summary>
    public UIDataBindChange? Change
    {
        get => m_UIDataBindChange;
        set => m_UIDataBindChange = value;
    }

    /// <summary>
    /// Calling this again for the same component is harmless, because AddChangeAction removes the
    /// callback before adding it.
    /// </summary>
    public void InitBindChange()
    {
        m_UIDataBindChange = m_UIDataBindChange ? m_UIDataBindChange : GetComponent<UIDataBindChange>();
        if (m_UIDataBindChange)
        {
            m_UIDataBindChange.AddChangeAction(Tell);
        }
    }

    /// <summary>
    /// The empty list matches Tell, which invokes the event without arguments.
    /// </summary>
    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [];

    protected override void OnStarted() => InitBindChange();

    protected override void OnDestroyed()
    {
        if (m_UIDataBindChange)
        {
            m_UIDataBindChange.RemoveChangeAction(Tell);
        }
    }

    private void Tell()
    {
        if (UIEvent is { } raised)
        {
            UIEventBaseHelper.Invoke(raised);
        }
    }
}
