namespace Tovan.Vantorra.Car;

/// <summary>How an editor of tables shows a cell.</summary>
public enum ExcelTableCellType
{
    None = 0,
    TextField = 1,
    Label = 2,

    /// <summary>A choice of given texts.</summary>
    Popup = 3,
}
