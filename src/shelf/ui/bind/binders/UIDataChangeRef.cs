using Tovan.Engine;

namespace QaviBind;

/// <summary>A data value and what is written into it.</summary>
[ContentRecord]
public sealed class UIDataChangeRef
{
    public UIDataChangeRef()
    {
    }

    public UIDataChangeRef(UIData data) => Refresh(data);

    /// <summary>The table's own entry, once bound.</summary>
    [Transient]
    public UIData? Data { get; private set; }

    public string DataName { get; set; } = "";

    /// <summary>Of the type of the data value.</summary>
    public UIDataValue? ChangeData { get; set; }

    public void Refresh(UIData data)
    {
        Data = data;
        DataName = data.Name;
        if (data.DataValue is { } value && ChangeData?.UIBindDataType != value.UIBindDataType)
        {
            ChangeData = UIDataHelper.GetNewDataValue(value);
        }
    }
}
