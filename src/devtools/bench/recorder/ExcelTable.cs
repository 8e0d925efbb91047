using System.Text;

namespace Tovan.Vantorra.Car;

/// <summary>A sheet of texts; rows and columns count from 1.</summary>
public sealed class ExcelTable(string name)
{
    private readonly Dictionary<(int Row, int Column), string> _cells = [];

    public string TableName { get; } = name;

    public int NumberOfRows { get; private set; }

    public int NumberOfColumns { get; private set; }

    public void SetValue(int row, int column, string value)
    {
        _cells[(row, column)] = value;
        (NumberOfRows, NumberOfColumns) = (Math.Max(NumberOfRows, row), Math.Max(NumberOfColumns, column));
    }

    public string GetValue(int row, int column) => _cells.GetValueOrDefault((row, column), "");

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
