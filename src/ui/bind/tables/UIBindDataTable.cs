using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>The named data values of a screen resource. It binds all data binders below it, up to the roots of nested resources.</summary>
public sealed class UIBindDataTable : Component
{
    private Dictionary<string, UIData> m_DataDic = [];

    /// <summary>Filled by the layout; nobody changes it afterwards.</summary>
    public Dictionary<string, UIData> DataDic
    {
        get => m_DataDic;
        set => m_DataDic = value;
    }

    public UIData? FindData(string? dataName) => string.IsNullOrEmpty(dataName) ? null : m_DataDic.GetValueOrDefault(dataName);

    /// <exception cref="InvalidCastException">The value has another class.</exception>
    public T? FindDataValue<T>(string dataName) where T : UIDataValue
    {
        if (FindData(dataName) is not { } data)
        {
            Logger.LogErrorContext(this, Name + " 未找到这个数据请检查 " + dataName);
            return null;
        }

        if (data.DataValue is null)
        {
            Logger.LogErrorContext(this, Name + " 数据没有初始化没有值 " + dataName);
        }

        return (T?)data.DataValue;
    }

    public void InitDataTable() => InitializeBinds(Transform);

    /// <summary>Binds the binders of one object, then those below it.</summary>
    public static void InitializeBinds(Transform transform)
    {
        List<UIDataBind> binds = QaviFramework.ListPool<UIDataBind>.Get();
        transform.SceneObject.GetComponents(binds);
        foreach (UIDataBind bind in binds)
        {
            bind.Initialize(true);
        }

        QaviFramework.ListPool<UIDataBind>.Put(binds);
        for (int i = 0; i < transform.ChildCount; i++)
        {
            InitializeBindsDeep(transform.GetChild(i));
        }
    }

    public static void InitializeBindsDeep(Transform transform)
    {
        if (!transform.SceneObject.HasComponent<UIBindDataTable>())
        {
            InitializeBinds(transform);
        }
    }

    protected override void OnCreated() => InitDataTable();
}
