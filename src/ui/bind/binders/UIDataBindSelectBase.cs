using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>A binder that follows data values by name and answers to each of their changes.</summary>
public abstract class UIDataBindSelectBase : UIDataBind
{
    protected const int AnyType = -1;

    private Dictionary<string, UIDataSelect> m_DataSelectDic = [];

    /// <summary>In the order of the layout; the first one counts where only one is needed.</summary>
    public Dictionary<string, UIDataSelect> DataSelectDic
    {
        get => m_DataSelectDic;
        set => m_DataSelectDic = value;
    }

    /// <summary>The plain way to name data values in a layout: one or several, with commas between them.</summary>
    [Transient]
    public string Data
    {
        get => string.Join(',', m_DataSelectDic.Keys);
        set
        {
            m_DataSelectDic = [];
            foreach (string name in value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                m_DataSelectDic[name] = new UIDataSelect { DataName = name };
            }
        }
    }

    private protected UIDataSelect? First
    {
        get
        {
            foreach (UIDataSelect select in m_DataSelectDic.Values)
            {
                return select;
            }

            return null;
        }
    }

    /// <summary>A bit for each type of data that fits, -1 for all; for whoever edits layouts.</summary>
    public abstract int Mask();

    public virtual int SelectMax() => int.MaxValue;

    public void UnbindData(string dataName)
    {
        if (m_DataSelectDic.TryGetValue(dataName, out UIDataSelect? select))
        {
            UnbindData(select);
        }
    }

    public void UnbindData(UIDataSelect? value)
    {
        if (value?.Data is { DataValue: not null } data)
        {
            data.RemoveValueChangeAction(OnValueChanged);
        }
        else if (m_WasBound)
        {
            Logger.LogErrorContext(this, Name + "空数据 请检查为什么 当前是否不在预制件编辑器中使用了");
        }
    }

    protected abstract void OnValueChanged();

    /// <summary>The type's zero without a value to follow; <paramref name="defaultValue"/> when it has another type.</summary>
    protected T GetFirstValue<T>(T defaultValue = default!) => First?.Data is { DataValue: not null } data ? data.GetValue(defaultValue) : default!;

    protected void SetFirstValue<T>(T value, bool force)
    {
        if (First?.Data is { DataValue: not null } data)
        {
            data.Set(value, force);
        }
    }

    protected override void BindData()
    {
        foreach ((string name, UIDataSelect select) in m_DataSelectDic)
        {
            if (name.Length > 0 && FindData(name) is { } data)
            {
                data.AddValueChangeAction(OnValueChanged);
                select.RefreshData(data);
            }
        }

        m_WasBound = true;
    }

    protected override void UnBindData()
    {
        foreach (UIDataSelect select in m_DataSelectDic.Values)
        {
            UnbindData(select);
        }
    }

    protected override void OnRefreshData()
    {
    }

    private protected override void ShowData() => OnValueChanged();

    // Before the first binding there is nothing to let go of.
    private bool m_WasBound;
}
