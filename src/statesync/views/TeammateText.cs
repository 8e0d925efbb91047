namespace Tovan.StateSync;

/// <summary>The stored list of teammates: each entry is "_" and the uid.</summary>
public static class TeammateText
{
    /// <summary>The text without one uid; entries that merely begin like it stay.</summary>
    public static string Without(string text, int uid)
    {
        string entry = "_" + uid;
        int at = text.IndexOf(entry, StringComparison.Ordinal);
        while (at >= 0)
        {
            int end = at + entry.Length;
            if (end == text.Length || text[end] == '_')
            {
                return text.Remove(at, entry.Length);
            }

            at = text.IndexOf(entry, end, StringComparison.Ordinal);
        }

        return text;
    }
}
