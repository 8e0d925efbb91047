using System.Buffers.Binary;
using cfg;
using Google.Protobuf;

namespace Vantorra.Logic.GoodGood;

/// <summary>What a convoy's leader tells those behind him about his stunts: 20 bytes, little-endian.</summary>
public struct GoodGoodFrameSnapshot
{
    private const int Length = 20;
    private const int KeysPerWord = 32;

    private uint _keys0;
    private uint _keys32;
    private uint _keys64;

    [Flags]
    public enum Mask : byte
    {
        None = 0,

        /// <summary>He earns points by drifting now, or no longer.</summary>
        Drifting = 1,
        MulKey = 2,

        /// <summary>His run is over, and its points are counted.</summary>
        Stop = 4,

        /// <summary>Nothing is new: he is still there.</summary>
        DummySync = 8,
    }

    /// <summary>The server's clock, in tens of seconds.</summary>
    public int sendTime;
    public Mask mask;
    public bool drifting;

    /// <summary>All stunts, the lowest number first.</summary>
    public readonly IEnumerable<GoodGoodMulKey> Keys
    {
        get
        {
            uint[] words = [_keys0, _keys32, _keys64];
            for (int key = 0; key < words.Length * KeysPerWord; key++)
            {
                if ((words[key / KeysPerWord] >> (key % KeysPerWord) & 1) != 0)
                {
                    yield return (GoodGoodMulKey)key;
                }
            }
        }
    }

    /// <returns>False when the bytes are too few.</returns>
    public static bool TryDeserialize(ReadOnlySpan<byte> bytes, out GoodGoodFrameSnapshot snapshot)
    {
        snapshot = default;
        if (bytes.Length < Length)
        {
            return false;
        }

        snapshot.sendTime = BinaryPrimitives.ReadInt32LittleEndian(bytes);
        snapshot.mask = (Mask)bytes[4];
        snapshot.drifting = bytes[5] != 0;
        snapshot._keys0 = BinaryPrimitives.ReadUInt32LittleEndian(bytes[8..]);
        snapshot._keys32 = BinaryPrimitives.ReadUInt32LittleEndian(bytes[12..]);
        snapshot._keys64 = BinaryPrimitives.ReadUInt32LittleEndian(bytes[16..]);
        return true;
    }

    public void AddMulKey(GoodGoodMulKey key)
    {
        uint bit = 1u << ((int)key % KeysPerWord);
        switch ((int)key / KeysPerWord)
        {
            case 0:
                _keys0 |= bit;
                break;
            case 1:
                _keys32 |= bit;
                break;
            case 2:
                _keys64 |= bit;
                break;
        }
    }

    /// <summary>Forgets what has been told, not how he drives.</summary>
    public void Clear() => (mask, _keys0, _keys32, _keys64) = (Mask.None, 0, 0, 0);

    public readonly ByteString Serialize()
    {
        Span<byte> bytes = stackalloc byte[Length];
        bytes.Clear();
        BinaryPrimitives.WriteInt32LittleEndian(bytes, sendTime);
        bytes[4] = (byte)mask;
        bytes[5] = drifting ? (byte)1 : (byte)0;
        BinaryPrimitives.WriteUInt32LittleEndian(bytes[8..], _keys0);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes[12..], _keys32);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes[16..], _keys64);
        return ByteString.CopyFrom(bytes);
    }
}
