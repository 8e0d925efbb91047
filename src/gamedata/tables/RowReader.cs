using System.Runtime.CompilerServices;
using System.Text.Json;

namespace cfg;

/// <summary>Reads the fields of one row. Each must be there, and of the right kind.</summary>
internal readonly struct RowReader
{
    private readonly JsonElement _row;

    public RowReader(JsonElement row)
    {
        _row = row.ValueKind == JsonValueKind.Object ? row : throw new DataFormatError($"it must be an object with fields, but is {Describe(row)}");
    }

    public int Int(string field) => ReadInt(Find(field), field);

    public float Float(string field) => ReadFloat(Find(field), field);

    public string String(string field) => ReadString(Find(field), field);

    public bool Bool(string field) => Find(field) is { ValueKind: JsonValueKind.True or JsonValueKind.False } value
        ? value.GetBoolean()
        : throw Wrong(field, "true or false", Find(field));

    /// <summary>Numbers that the enum does not name are kept too.</summary>
    public T Enum<T>(string field) where T : struct, Enum
    {
        int number = Int(field);
        return Unsafe.As<int, T>(ref number);
    }

    public T Record<T>(string field, Func<JsonElement, T> deserialize)
    {
        JsonElement value = Find(field);
        if (value.ValueKind != JsonValueKind.Object)
        {
            throw Wrong(field, "an object with fields", value);
        }

        try
        {
            return deserialize(value);
        }
        catch (DataFormatError error)
        {
            throw new DataFormatError($"in \"{field}\", {error.Message}");
        }
    }

    public int[] Ints(string field) => ReadList(field, ReadInt);

    public float[] Floats(string field) => ReadList(field, ReadFloat);

    public string[] Strings(string field) => ReadList(field, ReadString);

    private static int ReadInt(JsonElement value, string field) =>
        value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out int number) ? number : throw Wrong(field, "a whole number", value);

    private static float ReadFloat(JsonElement value, string field) =>
        value.ValueKind == JsonValueKind.Number ? value.GetSingle() : throw Wrong(field, "a number", value);

    private static string ReadString(JsonElement value, string field) =>
        value.ValueKind == JsonValueKind.String ? value.GetString()! : throw Wrong(field, "a text", value);

    private static DataFormatError Wrong(string field, string wanted, JsonElement value) => new($"\"{field}\" must be {wanted}, but is {Describe(value)}");

    private static string Describe(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => $"the text {value.GetRawText()}",
        JsonValueKind.Object => "an object",
        JsonValueKind.Array => "a list",
        _ => value.GetRawText(),
    };

    private JsonElement Find(string field) => _row.TryGetProperty(field, out JsonElement value) ? value : throw new DataFormatError($"\"{field}\" is missing");

    private T[] ReadList<T>(string field, Func<JsonElement, string, T> read)
    {
        JsonElement list = Find(field);
        if (list.ValueKind != JsonValueKind.Array)
        {
            throw Wrong(field, "a list", list);
        }

        T[] items = new T[list.GetArrayLength()];
        int count = 0;
        foreach (JsonElement item in list.EnumerateArray())
        {
            items[count] = read(item, $"{field}[{count}]");
            count++;
        }

        return items;
    }
}
