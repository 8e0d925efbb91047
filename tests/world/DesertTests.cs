using System.Numerics;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.World.Tests.Streaming;

namespace Tovan.Vantorra.World.Tests;

/// <summary>The real desert, as a match loads it.</summary>
public sealed class DesertTests : RunningWorld
{
    [Fact]
    public void A_match_scene_loads_with_ground_to_drive_on()
    {
        SceneLoad scene = Scenes.Load("Assets/Vantorra/BundleResources/Scenes/10x10");
        Assert.True(FrameLoop.RunUntil(() => scene.IsDone));
        Streamer.SetWorldSize((10240, 10240));
        int tiles = Add(EStreamer.Normal, 1280, 1, 2, MapId.Desert_10x10_Formal.ResPath() + "/GroundTiles", "{0}_{1}_big.prefab");
        Streamer.PreloadOnPosition(tiles, new Vector3(-1900, 0, 640)).Forget();
        FrameLoop.RunFrame(0.02);
        Assert.True(PhysicsWorld.Raycast(new Vector3(-1900, 900, 640), -Vector3.UnitY, out RayHit hit, 2000));
        Assert.Equal(WorldLand.Land.SurfaceAt(-1900, 640), hit.Point.Y, 2);
    }
}
