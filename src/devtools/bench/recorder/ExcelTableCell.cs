namespace Tovan.Vantorra.Car;

/// <summary>One text of a sheet, and how an editor shows it. Only the text goes into the file.</summary>
public sealed class ExcelTableCell(int row, int column, string value)
{
    /// <summary>From 1.</summary>
    public int RowIndex { get; } = row;

    /// <summary>From 1.</summary>
    public int ColumnIndex { get; } = column;

    public string Value { get; set; } = value;

    public ExcelTableCellType Type { get; set; } = ExcelTableCellType.TextField;

    /// <summary>What a <see cref="ExcelTableCellType.Popup"/> offers.</summary>
    public IReadOnlyList<string> ValueSelected { get; set; } = [];

    /// <summary>Pixels.</summary>
    public float width { get; set; } = 50;
}
