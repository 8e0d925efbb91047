using Tovan.Engine;

namespace QaviBind;

/// <summary>A value with the name that an entry of a data table is to get.</summary>
[ContentRecord]
public sealed class UINewData
{
    public string Name { get; set; } = "";

    public UIDataValue? Data { get; set; }
}
