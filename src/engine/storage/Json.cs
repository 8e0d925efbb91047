using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tovan.Engine;

/// <summary>JSON as the game's files and peers have it: exact names, fields too, compact, in declared order.</summary>
public static class Json
{
    /// <summary>Unknown keys are ignored, absent ones keep their default.</summary>
    public static JsonSerializerOptions Compact { get; } = Make(indented: false);

    /// <summary>The same with line breaks, for files that people open.</summary>
    public static JsonSerializerOptions Readable { get; } = Make(indented: true);

    private static readonly JsonSerializerOptions s_edited = new(Compact) { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, Compact);

    /// <exception cref="JsonException">The text does not fit the type.</exception>
    public static T? Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Compact);

    /// <summary>A file that people edit: comments are passed over.</summary>
    /// <exception cref="JsonException">The text does not fit the type.</exception>
    public static T? ReadEdited<T>(string text) => JsonSerializer.Deserialize<T>(text, s_edited);

    private static JsonSerializerOptions Make(bool indented) => new()
    {
        IncludeFields = true,
        WriteIndented = indented,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters = { new JsonVectors() },
    };
}
