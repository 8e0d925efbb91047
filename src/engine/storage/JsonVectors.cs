using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tovan.Engine;

/// <summary>Vectors and quaternions as objects with the members x, y, z and w.</summary>
internal sealed class JsonVectors : JsonConverterFactory
{
    public override bool CanConvert(Type type) =>
        type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4) || type == typeof(Quaternion);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        type == typeof(Vector2) ? new Converter<Vector2>(2, static v => new Vector2(v[0], v[1]), static v => [v.X, v.Y])
        : type == typeof(Vector3) ? new Converter<Vector3>(3, static v => new Vector3(v[0], v[1], v[2]), static v => [v.X, v.Y, v.Z])
        : type == typeof(Vector4) ? new Converter<Vector4>(4, static v => new Vector4(v[0], v[1], v[2], v[3]), static v => [v.X, v.Y, v.Z, v.W])
        : new Converter<Quaternion>(4, static v => new Quaternion(v[0], v[1], v[2], v[3]), static v => [v.X, v.Y, v.Z, v.W]);

    private sealed class Converter<T>(int count, Func<float[], T> make, Func<T, float[]> take) : JsonConverter<T>
    {
        private const string Members = "xyzw";

        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartObject)
            {
                throw new JsonException($"A {type.Name} is an object with x, y and so on.");
            }

            float[] numbers = new float[4];
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                int member = reader.GetString() is { Length: 1 } name ? Members.IndexOf(name[0]) : -1;
                reader.Read();
                if (member >= 0)
                {
                    numbers[member] = reader.GetSingle();
                }
                else
                {
                    reader.Skip();
                }
            }

            return make(numbers);
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
        {
            writer.WriteStartObject();
            float[] numbers = take(value);
            for (int i = 0; i < count; i++)
            {
                writer.WriteNumber(Members.AsSpan(i, 1), numbers[i]);
            }

            writer.WriteEndObject();
        }
    }
}
