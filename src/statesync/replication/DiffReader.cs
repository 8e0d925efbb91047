using System.Buffers.Binary;
using System.Text;
using Google.Protobuf;
using Google.Protobuf.Collections;

namespace Tovan.StateSync;

/// <summary>Reads the replication format without trusting it: the first fault is kept, and from then on everything is at its end.</summary>
/// <remarks>Each reader has one child, pointed anew at every nested value, so reading allocates nothing but what must outlive it.</remarks>
public sealed class DiffReader : IDiffReader
{
    private const int DeepestNesting = 24;

    /// <summary>List elements and map values that a whole state may hold: several times a full match.</summary>
    private const int MostElements = 10_000;

    private readonly DiffReader _root;
    private readonly int _depth;
    private ReadOnlyByteBuffer mRBB = new();
    private DiffReader? _subDb;
    private DiffError _error;
    private int _elements;

    public DiffReader() => _root = this;

    /// <summary>Counts what the state that is read into really holds: elements also go, and the reader counts only those that come.</summary>
    public Func<int>? Count { get; init; }

    public DiffReader(ReadOnlyByteBuffer window) : this() => mRBB = window;

    private DiffReader(DiffReader parent)
    {
        _root = parent._root;
        _depth = parent._depth + 1;
    }

    /// <summary>The first fault met since <see cref="Setup"/>.</summary>
    public DiffError Error => _root._error;

    public void Setup(byte[] buffer)
    {
        mRBB.Setup(buffer);
        _root._error = DiffError.None;
        if (_root.Count is null)
        {
            _root._elements = 0;
        }
    }

    public void SubSet(ReadOnlyByteBuffer window) => mRBB = window;

    public bool EOF() => mRBB.Empty() || _root._error != DiffError.None;

    public byte ReadByte()
    {
        if (mRBB.Empty())
        {
            Fail(DiffError.Truncated);
            return 0;
        }

        return mRBB.AtAndIncOffset(0, 1);
    }

    public void ReadRepIndexAndKind(out int repIndex, out int kind)
    {
        int tag = (int)ReadVarint();
        kind = tag & 7;
        repIndex = tag >> 3;
        if (kind == 0)
        {
            // The long form: the whole low byte is the kind.
            kind = tag & 0xF8;
            repIndex = tag >> 8;
        }
    }

    public long ReadLong()
    {
        ulong value = ReadVarint();
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    public ulong ReadULong() => ReadVarint();

    public bool ReadBool() => ReadVarint() == 1;

    public float ReadFloat()
    {
        ReadOnlySpan<byte> bytes = Take(4);
        return bytes.IsEmpty ? 0 : BinaryPrimitives.ReadSingleLittleEndian(bytes);
    }

    public double ReadDouble()
    {
        ReadOnlySpan<byte> bytes = Take(8);
        return bytes.IsEmpty ? 0 : BinaryPrimitives.ReadDoubleLittleEndian(bytes);
    }

    public byte[] ReadBytes() => Take(ReadLength()).ToArray();

    public string ReadString() => Encoding.UTF8.GetString(Take(ReadLength()));

    /// <summary>A length or count: no sound one is negative or beyond 32 bits.</summary>
    public int ReadLength()
    {
        ulong value = ReadVarint();
        if (value <= int.MaxValue)
        {
            return (int)value;
        }

        Fail(DiffError.BadLength);
        return 0;
    }

    public void Skip(int size)
    {
        if (size < 0 || size > mRBB.Size())
        {
            Fail(DiffError.Truncated);
            return;
        }

        mRBB.IncrOffset(size);
    }

    IDiffReader IDiffReader.SubDiffReader(int subLength) => SubDiffReader(subLength);

    /// <summary>The child reader over the next bytes. This one does not move: the caller skips them afterwards.</summary>
    public DiffReader SubDiffReader(int subLength)
    {
        if (subLength < 0 || subLength > mRBB.Size())
        {
            Fail(DiffError.Truncated);
        }

        DiffReader sub = _subDb ??= new DiffReader(this);
        sub.mRBB = mRBB.SubBuffer(0, subLength);
        return sub;
    }

    public void SkipData(int kind) => SkipData(kind, 0);

    /// <summary>Brings a list to its new length with default values, and returns how many changes follow.</summary>
    public int BeginList<T>(RepeatedField<T> list)
    {
        if (!ReadListHead(list, out int length, out int changes))
        {
            return 0;
        }

        while (list.Count < length)
        {
            list.Add(item: default!);
        }

        return changes;
    }

    /// <summary>The same for messages, whose new elements start empty.</summary>
    public int BeginRecordList<T>(RepeatedField<T> list) where T : IMessage, new()
    {
        if (!ReadListHead(list, out int length, out int changes))
        {
            return 0;
        }

        while (list.Count < length)
        {
            list.Add(new T());
        }

        return changes;
    }

    /// <summary>The index of the next change of a list; false at its end or on a fault.</summary>
    public bool ReadChange(int listLength, out int index)
    {
        index = 0;
        if (EOF())
        {
            Fail(DiffError.Truncated);
            return false;
        }

        ReadRepIndexAndKind(out index, out _);
        if ((uint)index >= (uint)listLength)
        {
            Fail(DiffError.BadLength);
        }

        return Error == DiffError.None;
    }

    /// <summary>The head of a map's changes: how many entries follow, and whether they are removals.</summary>
    public int BeginMap(out bool removes)
    {
        ulong operation = ReadVarint();
        int count = ReadLength();
        ReadVarint();
        removes = operation is not (1 or 3);
        if (!removes)
        {
            ReadVarint();
        }

        if (count > mRBB.Size())
        {
            Fail(DiffError.BadLength);
        }

        return Error == DiffError.None ? count : 0;
    }

    /// <summary>Allows new elements within the limit of the whole state.</summary>
    public bool MayCreate(int count = 1)
    {
        if (count > MostElements - _root._elements && _root.Count is { } recount)
        {
            _root._elements = recount();
        }

        if (count > MostElements - _root._elements)
        {
            Fail(DiffError.TooLarge);
            return false;
        }

        _root._elements += count;
        return true;
    }

    private bool ReadListHead<T>(RepeatedField<T> list, out int length, out int changes)
    {
        length = ReadLength();
        changes = ReadLength();
        if (Error != DiffError.None || (length > list.Count && !MayCreate(length - list.Count)))
        {
            return false;
        }

        while (list.Count > length)
        {
            list.RemoveAt(list.Count - 1);
        }

        return true;
    }

    private void SkipData(int kind, int depth)
    {
        if (depth + _depth > DeepestNesting)
        {
            Fail(DiffError.TooDeep);
            return;
        }

        switch (kind)
        {
            case < 1:
                break;
            case DiffKind.Varint or DiffKind.UnsignedVarint:
                ReadVarint();
                break;
            case DiffKind.Float:
                Skip(4);
                break;
            case DiffKind.Double:
                Skip(8);
                break;
            case DiffKind.List:
                ReadLength();
                for (int i = ReadLength(); i > 0 && Error == DiffError.None; i--)
                {
                    ReadRepIndexAndKind(out _, out int elementKind);
                    SkipData(elementKind, depth + 1);
                }

                break;
            case DiffKind.Map:
                ulong operation = ReadVarint();
                int count = ReadLength();
                int keyKind = (int)ReadVarint();
                bool hasValues = operation is 1 or 3;
                int valueKind = hasValues ? (int)ReadVarint() : 0;
                if (keyKind < 1 && valueKind < 1)
                {
                    // Entries without bytes: any number of them could be announced, and none has an end to reach.
                    break;
                }

                for (int i = count; i > 0 && Error == DiffError.None; i--)
                {
                    SkipData(keyKind, depth + 1);
                    if (hasValues)
                    {
                        SkipData(valueKind, depth + 1);
                    }
                }

                break;
            default:
                Skip(ReadLength());
                break;
        }
    }

    private ulong ReadVarint()
    {
        ulong value = 0;
        for (int shift = 0; shift < 70; shift += 7)
        {
            if (mRBB.Empty())
            {
                Fail(DiffError.Truncated);
                return 0;
            }

            byte part = mRBB.AtAndIncOffset(0, 1);
            value |= (ulong)(part & 0x7F) << shift;
            if (part < 0x80)
            {
                // The tenth byte has room for one bit: seeds use all 64.
                return shift == 63 && part > 1 ? 0 : value;
            }
        }

        return 0;
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        if (length > mRBB.Size())
        {
            Fail(DiffError.Truncated);
            return default;
        }

        ReadOnlySpan<byte> bytes = mRBB.Span[..length];
        mRBB.IncrOffset(length);
        return bytes;
    }

    private void Fail(DiffError error)
    {
        if (_root._error == DiffError.None)
        {
            _root._error = error;
        }
    }
}
