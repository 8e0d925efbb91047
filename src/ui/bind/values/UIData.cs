using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>One named entry of a data table.</summary>
[ContentRecord]
public sealed class UIData
{
    public UIData()
    {
    }

    public UIData(string name, UIDataValue? dataValue)
    {
        Name = name;
        DataValue = dataValue;
        DataGuid = IDHelper.GetGuid();
    }

    /// <summary>The key under which the table holds it.</summary>
    public string Name { get; set; } = "";

    /// <summary>By this binders know their entry again; 0 when only the name tells.</summary>
    public int DataGuid { get; set; }

    public UIDataValue? DataValue { get; set; }
}
