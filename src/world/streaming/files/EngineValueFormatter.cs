using System.Numerics;
using MessagePack;
using MessagePack.Formatters;
using Tovan.Engine.Maths;

namespace Tovan.SceneObjectSystem;

/// <summary>Writes vectors, turns and matrices as arrays of floats. Reads any numbers, fewer or more of them, but no nil.</summary>
internal abstract class EngineValueFormatter
{
    public static readonly IMessagePackFormatter[] All = [new OfVector(), new OfQuaternion(), new OfMatrix()];

    private static void Write(ref MessagePackWriter writer, scoped ReadOnlySpan<float> values)
    {
        writer.WriteArrayHeader(values.Length);
        foreach (float value in values)
        {
            writer.Write(value);
        }
    }

    private static void Read(ref MessagePackReader reader, scoped Span<float> values)
    {
        values.Clear();
        int count = reader.ReadArrayHeader();
        for (int i = 0; i < count; i++)
        {
            if (i < values.Length)
            {
                values[i] = reader.ReadSingle();
            }
            else
            {
                reader.Skip();
            }
        }
    }

    internal sealed class OfVector : IMessagePackFormatter<Vector3>
    {
        public void Serialize(ref MessagePackWriter writer, Vector3 value, MessagePackSerializerOptions options) => Write(ref writer, [value.X, value.Y, value.Z]);

        public Vector3 Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
        {
            Span<float> values = stackalloc float[3];
            Read(ref reader, values);
            return new Vector3(values);
        }
    }

    internal sealed class OfQuaternion : IMessagePackFormatter<Quaternion>
    {
        public void Serialize(ref MessagePackWriter writer, Quaternion value, MessagePackSerializerOptions options) =>
            Write(ref writer, [value.X, value.Y, value.Z, value.W]);

        public Quaternion Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
        {
            Span<float> values = stackalloc float[4];
            Read(ref reader, values);
            return new Quaternion(values[0], values[1], values[2], values[3]);
        }
    }

    /// <summary>Column by column.</summary>
    internal sealed class OfMatrix : IMessagePackFormatter<Matrix4>
    {
        public void Serialize(ref MessagePackWriter writer, Matrix4 value, MessagePackSerializerOptions options)
        {
            Span<float> values = stackalloc float[16];
            for (int i = 0; i < 4; i++)
            {
                value.Column(i).CopyTo(values[(i * 4)..]);
            }

            Write(ref writer, values);
        }

        public Matrix4 Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
        {
            Span<float> values = stackalloc float[16];
            Read(ref reader, values);
            return new Matrix4(new Vector4(values), new Vector4(values[4..]), new Vector4(values[8..]), new Vector4(values[12..]));
        }
    }
}
