using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Tovan.Engine.Content;

namespace Tovan.Engine;

/// <summary>A record of typed values that lies in the content as JSON and is SHARED by all who load it.</summary>
/// <remarks>The file names its class under "type"; texts in it become vectors, colours and enums, and locations other assets.</remarks>
public abstract class DataAsset : EngineObject
{
    private static readonly JsonSerializerOptions s_form = new(Json.Compact)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(), new References() },
    };

    static DataAsset() => s_form.Converters.Insert(0, new TextValues());

    internal static DataAsset Read(AssetFile file)
    {
        JsonDocumentOptions lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        JsonObject content = JsonNode.Parse(file.ReadText(), null, lenient)!.AsObject();
        string name = content["type"]?.GetValue<string>() ?? throw new FormatException("the file does not name its \"type\"");
        Type type = ComponentNames.Find(name, typeof(DataAsset)) ?? throw new FormatException($"there is no data class '{name}'");
        DataAsset asset = (DataAsset)Activator.CreateInstance(type)!;
        foreach ((string key, JsonNode? value) in content)
        {
            if (key == "type")
            {
                continue;
            }

            ContentMember member = ContentMember.Find(type, key) ?? throw new FormatException($"{name} has no '{key}'");
            try
            {
                member.Set(asset, value.Deserialize(member.Type, s_form));
            }
            catch (JsonException error)
            {
                throw new FormatException($"{key}: {error.Message}", error);
            }
        }

        (asset as IContentFilled)?.OnFilled();
        return asset;
    }

    /// <summary>A location stands for the asset itself.</summary>
    private sealed class References : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => typeof(EngineObject).IsAssignableFrom(type);

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(Reference<>).MakeGenericType(type))!;
    }

    private sealed class Reference<T> : JsonConverter<T> where T : EngineObject
    {
        public override T? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Assets.Load<T>(reader.GetString());

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>Vectors, turns and colours as in the attributes of content files: "1 2 3", "#C9C0B2".</summary>
    private sealed class TextValues : JsonConverterFactory
    {
        public override bool CanConvert(Type type) =>
            type.Namespace == "System.Numerics" || (type.IsValueType && !type.IsEnum && type.Namespace is "Tovan.Engine.Maths" or "Tovan.Engine.Physics");

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(TextValue<>).MakeGenericType(type))!;
    }

    private sealed class TextValue<T> : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.String)
            {
                return JsonSerializer.Deserialize<T>(ref reader, Json.Compact)!;
            }

            try
            {
                return ContentValues.Parse<T>(reader.GetString() ?? "");
            }
            catch (FormatException error)
            {
                throw new JsonException(error.Message, error);
            }
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
