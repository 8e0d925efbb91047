namespace QaviBind;

/// <summary>Keeps the entries of a binder in step with the data values it follows.</summary>
internal static class DataRefs
{
    /// <summary>An entry stays with its value through a change of name; a value without an entry gets one, an entry without a value goes.</summary>
    public static void Reconcile<T>(List<T> entries, IEnumerable<UIDataSelect> selects, Func<T, UIData?> dataOf, Func<T, string> nameOf, Action<T, UIData> refresh, Func<UIData, T> make)
    {
        List<UIData> followed = [.. selects.Select(static s => s.Data).OfType<UIData>()];
        foreach (UIData data in followed)
        {
            // What a layout file says knows its value by name only.
            int at = entries.FindIndex(e => dataOf(e) is { } own ? IsSame(own, data) : nameOf(e) == data.Name);
            if (at >= 0)
            {
                refresh(entries[at], data);
            }
            else
            {
                entries.Add(make(data));
            }
        }

        entries.RemoveAll(e => dataOf(e) is not { } own || !followed.Exists(data => IsSame(own, data)));
    }

    private static bool IsSame(UIData a, UIData b) => ReferenceEquals(a, b) || (a.DataGuid != 0 && a.DataGuid == b.DataGuid);
}
