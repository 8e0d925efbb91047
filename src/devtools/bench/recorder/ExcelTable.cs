using System.Text;

namespace Tovan.Vantorra.Car;

/// <summary>A sheet of texts; rows and columns count from 1.</summary>
public sealed class ExcelTable(string name)
{
    private readonly Dictionary<(int Row, int Column), ExcelTableCell> _cells = [];

    public string TableName { get; } = name;

    public int NumberOfRows { get; private set; }

    public int NumberOfColumns { get; private set; }

    /// <summary>None where nothing was ever written.</summary>
    public ExcelTableCell? GetCell(int row, int column) => _cells.GetValueOrDefault((row, column));

    public string GetValue(int row, int column) => GetCell(row, column)?.Value ?? "";

    public ExcelTableCell SetValue(int row, int column, string value)
    {
        if (GetCell(row, column) is { } cell)
        {
            cell.Value = value;
            return cell;
        }

        (NumberOfRows, NumberOfColumns) = (Math.Max(NumberOfRows, row), Math.Max(NumberOfColumns, column));
        return _cells[(row, column)] = new ExcelTableCell(row, column, value);
    }

    /// <summary>For the cells that the row has now.</summary>
    public void SetCellTypeRow(int rowIndex, ExcelTableCellType type)
    {
        for (int column = 1; column <= NumberOfColumns; column++)
        {
            GetCell(rowIndex, column)?.Type = type;
        }
    }

    /// <summary>For the cells that the column has now.</summary>
    /// <param name="values">What they offer from now on; none leaves that as it is.</param>
    public void SetCellTypeColumn(int columnIndex, ExcelTableCellType type, IReadOnlyList<string>? values = null)
    {
        for (int row = 1; row <= NumberOfRows; row++)
        {
            if (GetCell(row, columnIndex) is { } cell)
            {
                cell.Type = type;
                cell.ValueSelected = values ?? cell.ValueSelected;
            }
        }
    }

    public void ShowLog()
    {
        StringBuilder text = new();
        for (int row = 1; row <= NumberOfRows; row++)
        {
            for (int column = 1; column <= NumberOfColumns; column++)
            {
                text.Append(GetValue(row, column)).Append(' ');
            }

            text.Append('\n');
        }

        Logger.Log(text);
    }
}
