using System.Buffers.Binary;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What somebody's tyres do, as players near him hear it: slip of each wheel, 0 to 1 and more, and the ground below it.</summary>
public record struct SFXSnapshot(
    float frSlip, float flSlip, float brSlip, float blSlip, GroundType frGroundType, GroundType flGroundType, GroundType brGroundType, GroundType blGroundType, int uid)
{
    public const int Size = 36;

    /// <summary>Fields in their order, little-endian.</summary>
    public readonly void Serialize(Span<byte> bytes)
    {
        BinaryPrimitives.WriteSingleLittleEndian(bytes, frSlip);
        BinaryPrimitives.WriteSingleLittleEndian(bytes[4..], flSlip);
        BinaryPrimitives.WriteSingleLittleEndian(bytes[8..], brSlip);
        BinaryPrimitives.WriteSingleLittleEndian(bytes[12..], blSlip);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[16..], (int)frGroundType);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[20..], (int)flGroundType);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[24..], (int)brGroundType);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[28..], (int)blGroundType);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[32..], uid);
    }

    /// <summary>False for bytes that no game sends: too few, slips that are no numbers, grounds that do not exist.</summary>
    public static bool TryDeserialize(ReadOnlySpan<byte> bytes, out SFXSnapshot snapshot)
    {
        snapshot = default;
        if (bytes.Length < Size)
        {
            return false;
        }

        snapshot = new SFXSnapshot(Slip(bytes), Slip(bytes[4..]), Slip(bytes[8..]), Slip(bytes[12..]), Ground(bytes[16..]), Ground(bytes[20..]), Ground(bytes[24..]), Ground(bytes[28..]), Int(bytes[32..]));
        return float.IsFinite(snapshot.frSlip + snapshot.flSlip + snapshot.brSlip + snapshot.blSlip)
            && Enum.IsDefined(snapshot.frGroundType) && Enum.IsDefined(snapshot.flGroundType) && Enum.IsDefined(snapshot.brGroundType) && Enum.IsDefined(snapshot.blGroundType);

        static float Slip(ReadOnlySpan<byte> bytes) => BinaryPrimitives.ReadSingleLittleEndian(bytes);

        static int Int(ReadOnlySpan<byte> bytes) => BinaryPrimitives.ReadInt32LittleEndian(bytes);

        static GroundType Ground(ReadOnlySpan<byte> bytes) => (GroundType)Int(bytes);
    }
}
