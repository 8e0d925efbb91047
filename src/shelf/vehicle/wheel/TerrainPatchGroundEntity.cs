using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Ground whose map is a file of 4-bit codes, row after row.</summary>
public sealed class TerrainPatchGroundEntity : IGroundEntity
{
    /// <summary>Cells a metre along x and z.</summary>
    public Vector2 Scale = Vector2.One;

    public TerrainMeshGroundConfig Config = null!;

    /// <summary>The location of the map's file.</summary>
    public string GroundDataRaw = "";

    /// <summary>Cells in a row, and rows.</summary>
    public int GroundDataResolution;

    [Transient]
    public byte[] GroundData { get; set; } = [];

    public override GroundConfig GetGroundConfig(Vector3 position)
    {
        Vector3 from = position - Transform.Position;
        int last = GroundDataResolution - 1;
        int x = Math.Clamp(MathEx.FloorToInt(Scale.X * from.X), 0, last);
        int z = Math.Clamp(MathEx.FloorToInt(Scale.Y * from.Z), 0, last);
        return Config.Find(GroundData[(x + (GroundDataResolution * z)) / 2], (x & 1) != 0);
    }

    public void Refresh()
    {
        if (GroundDataRaw.Length > 0 && Assets.ReadBytes(GroundDataRaw) is { } data)
        {
            GroundData = data;
        }
    }

    protected override void OnStarted() => Refresh();
}
