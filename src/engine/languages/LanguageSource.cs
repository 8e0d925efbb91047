namespace Tovan.Engine;

/// <summary>A table of terms: one column for each language.</summary>
public sealed class LanguageSource
{
    private readonly Dictionary<string, int> _places = [];
    private readonly List<LanguageTerm> _terms = [];
    private readonly List<Language> _languages = [];

    public IReadOnlyList<Language> Languages => _languages;

    /// <summary>In the order of the table.</summary>
    public IReadOnlyList<LanguageTerm> Terms => _terms;

    public LanguageTerm? Find(string key) => _places.TryGetValue(key, out int place) ? _terms[place] : null;

    /// <summary>The text of a key in a language, or null.</summary>
    public string? Translate(string key, string languageName)
    {
        int column = _languages.FindIndex(l => l.Name == languageName);
        return column >= 0 && Find(key) is { } term && term.Translations[column] is { Length: > 0 } text ? text : null;
    }

    /// <summary>Replaces everything by a table with tabs between its cells.</summary>
    /// <remarks>
    /// The first row names the columns: "Key", then languages such as "English [en]"; "Type" and "Desc" are notes. A cell in quotes may hold
    /// tabs, line breaks and doubled quotes; <c>\n</c> is a line break anywhere. Rows without a key are passed over.
    /// </remarks>
    public void Import(string table)
    {
        _places.Clear();
        _terms.Clear();
        _languages.Clear();
        List<List<string>> rows = ReadRows(table);
        if (rows.Count == 0)
        {
            return;
        }

        List<int> columns = [];
        for (int i = 1; i < rows[0].Count; i++)
        {
            if (rows[0][i].Trim() is { Length: > 0 } title && title is not ("Type" or "Desc"))
            {
                columns.Add(i);
                _languages.Add(ReadLanguage(title));
            }
        }

        foreach (List<string> row in rows.Skip(1))
        {
            string key = row[0].Trim();
            if (key.Length == 0)
            {
                continue;
            }

            LanguageTerm term = new(key, [.. columns.Select(c => c < row.Count ? row[c].Replace("\\n", "\n") : "")]);
            if (_places.TryGetValue(key, out int place))
            {
                _terms[place] = term;
            }
            else
            {
                _places[key] = _terms.Count;
                _terms.Add(term);
            }
        }
    }

    private static Language ReadLanguage(string title)
    {
        int bracket = title.IndexOf('[');
        string name = bracket < 0 ? title : title[..bracket].Trim();
        string code = bracket >= 0 ? title[(bracket + 1)..].TrimEnd(']', ' ') : name switch
        {
            "English" => "en",
            "Arabic" => "ar",
            _ => name.ToLowerInvariant(),
        };
        return new Language(name, code);
    }

    private static List<List<string>> ReadRows(string table)
    {
        List<List<string>> rows = [];
        List<string> row = [];
        System.Text.StringBuilder cell = new();
        bool isQuoted = false;
        table = table.TrimStart('\uFEFF').ReplaceLineEndings("\n");
        for (int i = 0; i < table.Length; i++)
        {
            char c = table[i];
            if (isQuoted)
            {
                if (c != '"')
                {
                    cell.Append(c);
                }
                else if (i + 1 < table.Length && table[i + 1] == '"')
                {
                    cell.Append('"');
                    i++;
                }
                else
                {
                    isQuoted = false;
                }
            }
            else if (c == '"' && cell.Length == 0)
            {
                isQuoted = true;
            }
            else if (c is '\t' or '\n')
            {
                EndCell(endsRow: c == '\n');
            }
            else
            {
                cell.Append(c);
            }
        }

        EndCell(endsRow: true);
        return rows;

        void EndCell(bool endsRow)
        {
            row.Add(cell.ToString());
            cell.Clear();
            if (endsRow)
            {
                if (row.Count > 1 || row[0].Length > 0)
                {
                    rows.Add(row);
                }

                row = [];
            }
        }
    }
}
