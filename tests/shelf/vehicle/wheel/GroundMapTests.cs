/*
 * Checks how a terrain patch turns a position into a ground type through packed codes, a lookup
 * table and a default.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car.Tests;

public sealed class GroundMapTests : CarWorld
{
    [Theory]
    [InlineData(5.7f, 1.2f, GroundType.Gravel)]      // the last column serves what lies beyond it
    [InlineData(0.5f, 0.5f, GroundType.Sand)]
    [InlineData(-3, 0, GroundType.Sand)]             // before the first one as well
    [InlineData(1.5f, 0.5f, GroundType.Dirt)]
    [InlineData(2.5f, 3.5f, GroundType.Ice)]         // a code that the table lacks
    public void A_map_of_codes_tells_the_ground(float x, float z, GroundType expected)
    {
        _ = GroundDetection.GetDefaultGroundConfig;
        TerrainPatchGroundEntity patch = new SceneObject("Patch").AddComponent<TerrainPatchGroundEntity>();
        patch.Config = new TerrainMeshGroundConfig
        {
            GroundTypes = { [1] = GroundType.Sand, [2] = GroundType.Dirt, [3] = GroundType.Gravel }, DefaultGroundType = GroundType.Ice,
        };
        patch.GroundDataResolution = 4;
        // Each byte holds two cells, the high half first, and each row of four takes two bytes.
        // For x 5.7 and z 1.2 the column is held at 3 and the row is 1: 0x11, 0x13 reads 1, 1, 1,
        // 3, which is Gravel. Row 3 holds a 9 in column 2, which the table lacks, so Ice applies.
        patch.GroundData = [0x12, 0x33, 0x11, 0x13, 0, 0, 0, 0x90];
        Assert.Equal(expected, patch.GetGroundConfig(new Vector3(x, 0, z)).GroundType);
    }
}
