using System.Numerics;
using System.Runtime.InteropServices;
using MessagePack;
using MessagePack.Formatters;
using MessagePack.Resolvers;
using Tovan.Engine.Maths;

namespace Tovan.Engine;

/// <summary>Binary content files: MessagePack records as arrays, from 64 bytes on in LZ4 blocks.</summary>
public static class PackedData
{
    public static MessagePackSerializerOptions Options { get; } = MessagePackSerializerOptions.Standard
        .WithResolver(CompositeResolver.Create(
            [
                new Floats<Vector3>(3, static v => new Vector3(v), static (v, to) => v.CopyTo(to)),
                new Floats<Quaternion>(4, static v => new Quaternion(v[0], v[1], v[2], v[3]), static (q, to) => (to[0], to[1], to[2], to[3]) = (q.X, q.Y, q.Z, q.W)),

                // Column by column, as it lies in memory.
                new Floats<Matrix4>(16, static v => MemoryMarshal.Read<Matrix4>(MemoryMarshal.AsBytes(v)), static (m, to) => MemoryMarshal.Write(MemoryMarshal.AsBytes(to), in m)),
            ],
            [StandardResolver.Instance]))
        .WithCompression(MessagePackCompression.Lz4BlockArray)
        .WithCompressionMinLength(64);

    public static byte[] Write<T>(T value) => MessagePackSerializer.Serialize(value, Options);

    /// <exception cref="MessagePackSerializationException">The bytes are no such record.</exception>
    public static T Read<T>(ReadOnlyMemory<byte> bytes) => MessagePackSerializer.Deserialize<T>(bytes, Options);

    private delegate void Take<T>(T value, Span<float> to);

    private delegate T Make<out T>(ReadOnlySpan<float> numbers);

    /// <summary>A value made of floats: any kind of number is read, missing ones are 0, further elements skipped.</summary>
    private sealed class Floats<T>(int count, Make<T> make, Take<T> take) : IMessagePackFormatter<T>
    {
        public void Serialize(ref MessagePackWriter writer, T value, MessagePackSerializerOptions options)
        {
            Span<float> numbers = stackalloc float[count];
            take(value, numbers);
            writer.WriteArrayHeader(count);
            foreach (float number in numbers)
            {
                writer.Write(number);
            }
        }

        public T Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options)
        {
            Span<float> numbers = stackalloc float[count];
            int length = reader.ReadArrayHeader();
            for (int i = 0; i < length; i++)
            {
                if (i < count)
                {
                    numbers[i] = reader.ReadSingle();
                }
                else
                {
                    reader.Skip();
                }
            }

            return make(numbers);
        }
    }
}
