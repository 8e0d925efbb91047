using System.Buffers.Binary;
using System.Text;

namespace Tovan.StateSync;

/// <summary>Writes the replication format, as the match server sends it.</summary>
/// <remarks>Nested values go into a child writer first, since their length stands in front; the children are kept.</remarks>
public sealed class DiffWriter
{
    private byte[] _bytes = new byte[256];
    private DiffWriter? _child;

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => _bytes.AsSpan(0, Length);

    public byte[] ToArray() => Written.ToArray();

    public void Clear() => Length = 0;

    public void WriteTag(int index, int kind) =>
        WriteULong(kind == DiffKind.Map ? (uint)((index << 8) | kind) : (uint)((index << 3) | kind));

    public void WriteLong(long value) => WriteULong((ulong)((value << 1) ^ (value >> 63)));

    public void WriteULong(ulong value)
    {
        Reserve(10);
        while (value >= 0x80)
        {
            _bytes[Length++] = (byte)(value | 0x80);
            value >>= 7;
        }

        _bytes[Length++] = (byte)value;
    }

    public void WriteBool(bool value) => WriteULong(value ? 1u : 0u);

    public void WriteFloat(float value)
    {
        Reserve(4);
        BinaryPrimitives.WriteSingleLittleEndian(_bytes.AsSpan(Length), value);
        Length += 4;
    }

    public void WriteDouble(double value)
    {
        Reserve(8);
        BinaryPrimitives.WriteDoubleLittleEndian(_bytes.AsSpan(Length), value);
        Length += 8;
    }

    public void WriteString(string value)
    {
        int count = Encoding.UTF8.GetByteCount(value);
        WriteULong((uint)count);
        Reserve(count);
        Length += Encoding.UTF8.GetBytes(value, _bytes.AsSpan(Length));
    }

    /// <summary>An empty writer for a value nested in this one, until <see cref="EndNested"/>.</summary>
    public DiffWriter BeginNested()
    {
        _child ??= new DiffWriter();
        _child.Clear();
        return _child;
    }

    /// <summary>Appends what the child holds behind its length.</summary>
    public void EndNested()
    {
        WriteULong((uint)_child!.Length);
        AppendNested();
    }

    public bool NestedIsEmpty => _child!.Length == 0;

    /// <summary>Appends what the child holds as it is.</summary>
    public void AppendNested()
    {
        Reserve(_child!.Length);
        _child.Written.CopyTo(_bytes.AsSpan(Length));
        Length += _child.Length;
    }

    private void Reserve(int count)
    {
        if (Length + count > _bytes.Length)
        {
            Array.Resize(ref _bytes, Math.Max(_bytes.Length * 2, Length + count));
        }
    }
}
