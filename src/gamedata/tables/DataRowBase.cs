namespace cfg;

/// <summary>A row of a table, or a record inside one. It never changes after loading.</summary>
public abstract class DataRowBase
{
    /// <summary>A number made of the class's name.</summary>
    public abstract int GetTypeId();

    private protected static string Join<T>(IEnumerable<T> items) =>
        "[" + string.Join(',', items.Select(static item => FormattableString.Invariant($"{item}"))) + "]";
}
