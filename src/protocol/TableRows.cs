using System.Reflection;

namespace Tovan.Protocol;

/// <summary>Lists a table whose rows are the static fields of a class.</summary>
internal static class TableRows
{
    /// <summary>Call it below the rows: those that follow do not exist yet.</summary>
    public static IReadOnlyList<TRow> Of<TRow>(Type table) =>
        [.. table.GetFields(BindingFlags.Public | BindingFlags.Static).Select(field => field.GetValue(null)).OfType<TRow>()];
}
