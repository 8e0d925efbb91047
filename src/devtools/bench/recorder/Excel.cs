namespace Tovan.Vantorra.Car;

/// <summary>A workbook in memory.</summary>
public sealed class Excel
{
    /// <summary>One for each sheet.</summary>
    public List<ExcelTable> Tables { get; } = [];

    public void AddTable(string name) => Tables.Add(new ExcelTable(name));

    public void ShowLog() => Tables.ForEach(static table => table.ShowLog());
}
