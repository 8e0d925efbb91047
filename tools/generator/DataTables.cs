using System.Globalization;
using System.Text;

namespace Tovan.Generator;

/// <summary>Writes the records of the game's tables with their strict readers, the table classes and the set of all tables.</summary>
internal static class DataTables
{
    private static readonly HashSet<string> s_plainKinds = ["int", "float", "bool", "string"];

    private sealed record Field(string Key, string Kind, string Note, bool IsUnread)
    {
        /// <summary>"car_level" and "tipGroups" become CarLevel and TipGroups.</summary>
        public string Name => char.ToUpperInvariant(Label[0]) + Label[1..];

        /// <summary>As it stands in a printed row: the first letter stays.</summary>
        public string Label { get; } = JoinWords(Key);
    }

    private sealed record Row(string Class, string Summary, string? File, string? Table)
    {
        public List<Field> Fields { get; } = [];

        public Field? Key { get; set; }
    }

    public static int Write(string list, string folder)
    {
        List<Row> rows = [];
        int number = 0;
        foreach (string line in File.ReadLines(list))
        {
            number++;
            string[] halves = line.Split('#', 2);
            string[] words = halves[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            string note = halves.Length > 1 ? halves[1].Trim() : "";
            switch (words)
            {
                case []:
                    break;
                case ["record", var name]:
                    rows.Add(new Row(name, note, null, null));
                    break;
                case ["table", var file, var table, var name]:
                    rows.Add(new Row(name, note, file, table));
                    break;
                case [var key, var kind, .. var mark] when rows.Count > 0 && mark is [] or ["key"] or ["unread"]:
                    Field field = new(key, kind, note, mark is ["unread"]);
                    rows[^1].Fields.Add(field);
                    rows[^1].Key = mark is ["key"] ? field : rows[^1].Key;
                    break;
                default:
                    Console.Error.WriteLine($"{list}({number}): error TABLE1: this is neither a table, nor a record, nor a field with its kind");
                    return 1;
            }
        }

        if (rows.Find(static row => row.Table is not null && row.Key is null) is { } keyless)
        {
            Console.Error.WriteLine($"{list}: error TABLE2: table {keyless.File} has no key");
            return 1;
        }

        HashSet<string> records = [.. rows.Where(static row => row.Table is null).Select(static row => row.Class)];
        HashSet<string> written = [];
        foreach (Row row in rows)
        {
            CodeText code = new();
            code.Line("using System.Text.Json;");
            code.Line("using cfg.item;");
            code.Line();
            code.Line("namespace cfg;");
            code.Line();
            WriteRow(code, row, records);
            if (row.Table is not null)
            {
                code.Line();
                WriteTable(code, row);
            }

            string file = Path.Combine(folder, row.Class + ".g.cs");
            written.Add(file);
            code.Save(file);
        }

        string set = Path.Combine(folder, "Tables.g.cs");
        written.Add(set);
        WriteSet([.. rows.Where(static row => row.Table is not null)]).Save(set);
        CodeText.DropOthers(folder, written);
        return 0;
    }

    private static void WriteRow(CodeText code, Row row, HashSet<string> records)
    {
        code.Line($"/// <summary>{row.Summary}</summary>");
        code.Open($"public sealed class {row.Class} : DataRowBase");
        code.Line($"public const int __ID__ = {TypeId(row.Class)};");
        foreach (Field field in row.Fields)
        {
            code.Line();
            if (field.Note.Length > 0)
            {
                code.Line($"/// <summary>{char.ToUpperInvariant(field.Note[0])}{field.Note[1..]}.</summary>");
            }

            if (field.IsUnread)
            {
                code.Line("[Unread]");
            }

            code.Line($"public readonly {TypeOf(field)} {field.Name};");
        }

        code.Line();
        code.Open($"public {row.Class}(JsonElement json)");
        code.Line("RowReader row = new(json);");
        foreach (Field field in row.Fields)
        {
            code.Line($"{field.Name} = row.{Read(field, records)};");
        }

        code.Close();
        code.Line();
        code.Line($"public static {row.Class} Deserialize{row.Class}(JsonElement json) => new(json);");
        code.Line();
        code.Open("public void ResolveRef(Tables tables)");
        foreach (Field field in row.Fields.Where(f => records.Contains(f.Kind)))
        {
            code.Line($"{field.Name}.ResolveRef(tables);");
        }

        code.Close();
        code.Line();
        code.Line("public override int GetTypeId() => __ID__;");
        code.Line();
        StringBuilder text = new();
        foreach (Field field in row.Fields)
        {
            text.Append(CultureInfo.InvariantCulture, $"{field.Label}:{{{(field.Kind[^1] is '*' or ']' ? $"Join({field.Name})" : field.Name)}}},");
        }

        code.Line($"public override string ToString() => FormattableString.Invariant($\"{{{{ {text}}}}}\");");
        code.Close();
    }

    private static void WriteTable(CodeText code, Row row)
    {
        code.Line($"/// <summary>The rows of {row.File}.json by {row.Key!.Key}.</summary>");
        string key = row.Key.Kind;
        code.Line($"public sealed class {row.Table}(JsonElement json)");
        code.Line($"    : DataTable<{key}, {row.Class}>(json, \"{row.File}\", \"{row.Key.Key}\", {row.Class}.Deserialize{row.Class}, static row => row.{row.Key.Name})");
        code.Line("{");
        code.Line("public void ResolveRef(Tables tables)");
        code.Line("{");
        code.Open($"foreach ({row.Class} row in DataList)");
        code.Line("row.ResolveRef(tables);");
        code.Close();
        code.Close();
        code.Close();
    }

    private static CodeText WriteSet(Row[] rows)
    {
        CodeText code = new();
        code.Line("using System.Text.Json;");
        code.Line();
        code.Line("namespace cfg;");
        code.Line();
        code.Line("/// <summary>All tables of the game: either every one of them is in order, or there is no set.</summary>");
        code.Open("public sealed class Tables");
        code.Line("/// <param name=\"loader\">Gives the document of a file name.</param>");
        code.Line("/// <exception cref=\"DataFormatError\">Names the file, the row and the field that is wrong.</exception>");
        code.Open("public Tables(Func<string, JsonElement> loader)");
        foreach (Row row in rows)
        {
            code.Line($"{row.Table} = new {row.Table}(loader(\"{row.File}\"));");
        }

        code.Line("ResolveRef();");
        code.Close();
        foreach (Row row in rows)
        {
            code.Line();
            code.Line($"public {row.Table} {row.Table} {{ get; }}");
        }

        code.Line();
        code.Open("private void ResolveRef()");
        foreach (Row row in rows)
        {
            code.Line($"{row.Table}.ResolveRef(this);");
        }

        code.Close();
        code.Close();
        return code;
    }

    private static string TypeOf(Field field) => field.Kind.EndsWith('*') ? $"IReadOnlyList<{field.Kind[..^1]}>" : field.Kind;

    private static string Read(Field field, HashSet<string> records) => field.Kind switch
    {
        "int*" => $"Ints(\"{field.Key}\")",
        "float*" => $"Floats(\"{field.Key}\")",
        "string*" or "string[]" => $"Strings(\"{field.Key}\")",
        var kind when s_plainKinds.Contains(kind) => $"{char.ToUpperInvariant(kind[0])}{kind[1..]}(\"{field.Key}\")",
        var kind when records.Contains(kind) => $"Record(\"{field.Key}\", {kind}.Deserialize{kind})",
        var kind => $"Enum<{kind}>(\"{field.Key}\")",
    };

    private static string JoinWords(string key)
    {
        StringBuilder name = new();
        for (int i = 0; i < key.Length; i++)
        {
            name.Append(key[i] == '_' ? char.ToUpperInvariant(key[++i]) : key[i]);
        }

        return name.ToString();
    }

    private static int TypeId(string name) => name.Aggregate(0, static (hash, letter) => unchecked((31 * hash) + letter));
}
