using Tovan.Engine;

namespace QaviBind;

/// <summary>One data value that a binder follows, named by the layout.</summary>
[ContentRecord]
public sealed class UIDataSelect
{
    public UIDataSelect()
    {
    }

    public UIDataSelect(UIData uiData) => RefreshData(uiData);

    public string DataName { get; set; } = "";

    public EUIBindDataType DataType { get; set; }

    /// <summary>The table's own entry, once bound.</summary>
    [Transient]
    public UIData? Data { get; private set; }

    public void RefreshData(UIData uiData)
    {
        Data = uiData;
        DataName = uiData.Name;
        DataType = uiData.DataValue?.UIBindDataType ?? DataType;
    }

    public void ChangeName(string name) => DataName = name;
}
