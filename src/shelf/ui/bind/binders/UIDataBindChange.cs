using QaviFramework;
using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>Writes data values when its element is clicked or when code says so: tabs, switches and counters without a line of screen code.</summary>
public class UIDataBindChange : UIDataBindSelectBase, IPointerClick
{
    private List<UIDataChangeRef> m_Datas = [];
    private Action? OnChangeDataValueAction;
    private Selectable? m_Selectable;
    private bool m_IsWriting;

    public List<UIDataChangeRef> Datas
    {
        get => m_Datas;
        set => m_Datas = value;
    }

    public bool InvokeClick { get; set; } = true;

    /// <summary>A click that ends a drag does not count.</summary>
    public bool SkipWhenDrag { get; set; }

    public override int Mask() => AnyType;

    /// <summary>A listener is held once.</summary>
    public void AddChangeAction(Action callback)
    {
        OnChangeDataValueAction -= callback;
        OnChangeDataValueAction += callback;
    }

    public void RemoveChangeAction(Action callback) => OnChangeDataValueAction -= callback;

    /// <summary>Writes all its values, also unchanged ones, then tells its listeners. What its own writing sets off does not start it again.</summary>
    public void ChangeDataValue()
    {
        if (m_Datas.Count == 0 || m_IsWriting)
        {
            return;
        }

        m_IsWriting = true;
        try
        {
            foreach (UIDataChangeRef change in m_Datas)
            {
                if (change.Data is { DataValue: not null } data)
                {
                    data.SetValueFrom(change.ChangeData);
                    change.Refresh(data);
                }
            }
        }
        finally
        {
            m_IsWriting = false;
        }

        try
        {
            OnChangeDataValueAction?.Invoke();
        }
        catch (Exception error)
        {
            Logger.LogError(error);
            throw;
        }
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        bool isOff = m_Selectable && !m_Selectable.IsInteractable;
        if (InvokeClick && !isOff && !(SkipWhenDrag && pointer.IsDragging))
        {
            ChangeDataValue();
        }
    }

    protected override void OnValueChanged()
    {
    }

    protected override void OnRefreshData()
    {
        if (!m_Selectable)
        {
            m_Selectable = GetComponent<Selectable>();
        }

        DataRefs.Reconcile(
            m_Datas,
            DataSelectDic.Values,
            static change => change.Data,
            static change => change.DataName,
            static (change, data) => change.Refresh(data),
            static data => new UIDataChangeRef(data));
    }
}
