using Google.Protobuf.Reflection;

namespace Tovan.Generator;

/// <summary>Writes the observable models that mirror messages. A short text file says which message has which model.</summary>
/// <remarks>
/// <code>
/// namespace Tovan.Vantorra.GamePlay.Model
/// vantorra_v2.Player PlayerModelData            # every field, copied the usual way
/// vantorra_v2.RigidState RigidStateModelData ExtraData=refill
/// </code>
/// Lists are copied as sets. Those without messages may do otherwise: FIELD=exact keeps order and repeats, FIELD=refill too, but begins anew
/// each time, FIELD=fixed copies by position into a list that keeps its length. FIELD=omit leaves any field out. key=FIELD names the number by
/// which a list finds the model of a message again. The models are partial: hooks are written by hand beside them.
/// Each namespace line begins a family of its own, whose models hold only each other: a message can have one model in each.
/// </remarks>
internal static class Mirrors
{
    private sealed record Row(int Line, string Space, MessageDescriptor Message, string Model, Dictionary<string, string> Copies);

    public static int Write(string list, string folder)
    {
        Dictionary<string, MessageDescriptor> messages = KnownMessages();
        Dictionary<(string Space, string Message), Row> rows = [];
        string space = "Tovan.StateSync";
        int errors = 0;
        int number = 0;
        foreach (string raw in File.ReadLines(list))
        {
            number++;
            string[] words = raw.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
            {
                continue;
            }

            if (words[0] == "namespace" && words.Length == 2)
            {
                space = words[1];
            }
            else if (words.Length < 2 || !messages.TryGetValue(words[0], out MessageDescriptor? message))
            {
                errors += Fault(list, number, $"there is no message '{words[0]}' to mirror, or its model's name is missing");
            }
            else
            {
                Dictionary<string, string> copies = [];
                foreach (string[] pair in words.Skip(2).Select(static w => w.Split('=')))
                {
                    if (pair.Length != 2 || !MayCopy(message, pair[0], pair[1]))
                    {
                        errors += Fault(list, number, $"'{string.Join('=', pair)}' is no FIELD=omit of {message.Name}, nor exact, refill or fixed of a list without messages, nor key= of a whole number");
                        continue;
                    }

                    copies[pair[0]] = pair[1];
                }

                if (!rows.TryAdd((space, message.FullName), new Row(number, space, message, words[1], copies)))
                {
                    errors += Fault(list, number, $"'{words[0]}' has a model in {space} already");
                }
            }
        }

        HashSet<string> written = [];
        foreach (Row row in rows.Values)
        {
            CodeText code = new();
            errors += WriteModel(code, row, rows, list);
            string file = Path.Combine(folder, $"{row.Space}.{row.Model}.g.cs");
            written.Add(file);
            code.Save(file);
        }

        CodeText.DropOthers(folder, written);
        return errors > 0 ? 1 : 0;
    }

    private static bool MayCopy(MessageDescriptor message, string property, string copy) =>
        property == "key" ? Field(message, copy) is { FieldType: FieldType.Int32, IsRepeated: false }
        : Field(message, property) is { } field
            && (copy == "omit" || (copy is "exact" or "refill" or "fixed" && field is { IsRepeated: true, IsMap: false } && field.FieldType != FieldType.Message));

    private static FieldDescriptor? Field(MessageDescriptor message, string property) =>
        message.Fields.InDeclarationOrder().FirstOrDefault(f => f.PropertyName == property);

    private static int WriteModel(CodeText code, Row row, Dictionary<(string Space, string Message), Row> rows, string list)
    {
        int errors = 0;
        string pb = "global::" + row.Message.ClrType.FullName!.Replace('+', '.');
        List<string> init = [];
        List<string> load = [];
        bool marks = false;
        code.Line("using Tovan.StateSync;");
        code.Line();
        code.Line($"namespace {row.Space};");
        code.Line();
        code.Open($"public partial class {row.Model} : BaseObject<{row.Model}, {pb}>");
        foreach (FieldDescriptor field in row.Message.Fields.InFieldNumberOrder())
        {
            string name = field.PropertyName;
            string copy = row.Copies.GetValueOrDefault(name, "");
            if (field.Name == "DirtyFieldMap")
            {
                marks = true;
                continue;
            }

            if (copy == "omit")
            {
                continue;
            }

            FieldDescriptor valueField = field.IsMap ? field.MessageType.Fields[2] : field;
            string? model = null;
            if (valueField.FieldType == FieldType.Message)
            {
                if (!rows.TryGetValue((row.Space, valueField.MessageType.FullName), out Row? nested))
                {
                    errors += Fault(list, row.Line, $"{row.Message.Name}.{name} needs a model of {valueField.MessageType.FullName}: add a line for it, or {name}=omit");
                    continue;
                }

                model = nested.Model;
            }

            if (field.IsMap)
            {
                string types = $"{Clr(field.MessageType.Fields[1])}, {model ?? Clr(valueField)}";
                code.Line($"public ObservableDictionary<{types}> {name} = null!;");
                init.Add($"{name} = new ObservableDictionary<{types}>();");
                load.Add($"{(model is null ? "CopyDict" : "CopyModelDict")}({name}, message.{name});");
            }
            else if (field.IsRepeated)
            {
                code.Line($"public ObservableList<{model ?? Clr(field)}> {name} = null!;");
                init.Add($"{name} = new ObservableList<{model ?? Clr(field)}>();");
                load.Add(copy switch
                {
                    "exact" => $"CopyExactly({name}, message.{name});",
                    "refill" => $"{name}.Clear(); {name}.AddRange(message.{name});",
                    "fixed" => $"CopyImmutableSizeList({name}, message.{name});",
                    _ => $"{(model is null ? "CopyList" : "CopyModelList")}({name}, message.{name});",
                });
            }
            else if (model is not null)
            {
                code.Line($"public {model} {name} = null!;");
                init.Add($"{name} = new {model}();");
                load.Add($"{name}.From(message.{name});");
            }
            else if (field.FieldType is FieldType.String)
            {
                code.Line($"public string {name} = \"\";");
                load.Add($"{name} = message.{name};");
            }
            else if (field.FieldType is FieldType.Bytes)
            {
                code.Line($"public Google.Protobuf.ByteString {name} = Google.Protobuf.ByteString.Empty;");
                load.Add($"{name} = message.{name};");
            }
            else
            {
                code.Line($"public readonly CheckData<{Clr(field)}> {name} = new();");
                load.Add($"{name}.Value = message.{name};");
            }
        }

        code.Line();
        code.Open("protected override void Init()");
        init.ForEach(code.Line);
        code.Close();
        code.Line();
        code.Open($"protected override void FromPb({pb} message)");
        string? key = row.Copies.GetValueOrDefault("key");
        if (key is not null || Field(row.Message, "Id") is { FieldType: FieldType.Int32, IsRepeated: false })
        {
            code.Line($"_dataId = message.{key ?? "Id"};");
        }

        load.ForEach(code.Line);
        code.Line("Updated();");
        if (marks)
        {
            code.Line("global::Tovan.Vantorra.Network.DirtyMarks.Wipe(message.DirtyFieldMap);");
        }

        code.Close();
        if (key is not null)
        {
            code.Line();
            code.Line($"protected override bool ModelEquals({pb} message) => _dataId == message.{key};");
        }

        code.Close();
        return errors;
    }

    private static Dictionary<string, MessageDescriptor> KnownMessages() =>
        typeof(VantorraV2.Game).Assembly.GetTypes()
            .Where(static t => t.Name.EndsWith("Reflection", StringComparison.Ordinal))
            .Select(static t => t.GetProperty("Descriptor")?.GetValue(null))
            .OfType<FileDescriptor>()
            .SelectMany(static f => f.MessageTypes)
            .ToDictionary(static m => m.FullName);

    private static string Clr(FieldDescriptor field) => field.FieldType switch
    {
        FieldType.Int32 or FieldType.SInt32 or FieldType.SFixed32 => "int",
        FieldType.Int64 or FieldType.SInt64 or FieldType.SFixed64 => "long",
        FieldType.UInt32 or FieldType.Fixed32 => "uint",
        FieldType.UInt64 or FieldType.Fixed64 => "ulong",
        FieldType.Bool => "bool",
        FieldType.Float => "float",
        FieldType.Double => "double",
        FieldType.String => "string",
        FieldType.Bytes => "Google.Protobuf.ByteString",
        FieldType.Enum => "global::" + field.EnumType.ClrType.FullName!.Replace('+', '.'),
        _ => throw new NotSupportedException($"{field.FullName}: no mirror for a {field.FieldType}."),
    };

    /// <summary>In the form that the build shows with its file and line.</summary>
    private static int Fault(string file, int line, string text)
    {
        Console.WriteLine($"{Path.GetFullPath(file)}({line}): error MIR001: {text}");
        return 1;
    }
}
