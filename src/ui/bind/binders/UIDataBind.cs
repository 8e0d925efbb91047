using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>Keeps something that players see in step with data values of its screen. The data table binds it; screens never call it.</summary>
public abstract class UIDataBind : Component
{
    private UIBindDataTable? m_DataTable;
    private bool m_Binded;

    /// <summary>The nearest one above when the layout names none.</summary>
    public UIBindDataTable? DataTable
    {
        get => m_DataTable;
        set => m_DataTable = value;
    }

    /// <param name="refresh">Bind anew what is bound already.</param>
    public void Initialize(bool refresh)
    {
        if (m_Binded && !refresh)
        {
            return;
        }

        m_Binded = true;
        RefreshDataTable();
        UnBindData();
        BindData();

        // The elements must be known before the first values are shown.
        OnRefreshData();
        ShowData();
    }

    public void RefreshDataTable()
    {
        if (!m_DataTable)
        {
            m_DataTable = this.GetComponentInParentHard<UIBindDataTable>();
        }
    }

    /// <summary>None, with a line in the log, for what the table does not have.</summary>
    public UIData? FindData(string? dataName)
    {
        if (string.IsNullOrEmpty(dataName))
        {
            Logger.LogWarning(Name + " 不能找一个空变量 请检查配置");
            return null;
        }

        if (!m_DataTable)
        {
            Logger.LogErrorContext(this, Name + " 未设置变量表 所以无法找到变量 " + dataName + " 请检查配置");
            return null;
        }

        if (m_DataTable.FindData(dataName) is { } data)
        {
            return data;
        }

        Logger.LogErrorContext(this, Name + " 没有找到这个变量 " + dataName + " 请检查配置");
        return null;
    }

    /// <summary>Subscribes to the values.</summary>
    protected abstract void BindData();

    protected abstract void UnBindData();

    /// <summary>Finds the element it drives and what else it works with.</summary>
    protected abstract void OnRefreshData();

    /// <summary>The last step of binding: shows what the values are now.</summary>
    private protected virtual void ShowData()
    {
    }

    protected override void OnDestroyed()
    {
        UnBindData();
        m_Binded = false;
    }
}
