using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What the 16 codes of a ground map stand for.</summary>
public sealed class TerrainMeshGroundConfig : DataAsset
{
    public Dictionary<byte, GroundType> GroundTypes = [];

    /// <summary>For codes without an entry.</summary>
    public GroundType DefaultGroundType;

    internal GroundConfig Find(byte twoCells, bool isOdd)
    {
        byte code = (byte)(isOdd ? twoCells & 15 : twoCells >> 4);
        return GroundDetection.GetGroundConfig(GroundTypes.GetValueOrDefault(code, DefaultGroundType));
    }
}
