using System.Numerics;
using MessagePack;
using Tovan.Engine.Maths;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using SceneObject = Tovan.SceneObjectSystem.Proto.SceneObject;

namespace Tovan.Vantorra.World.Tests.Streaming;

/// <summary>The world's files are read as other tools write them, and written as other readers expect.</summary>
public sealed class SceneFilesTests
{
    [Fact]
    public void Fields_that_a_reader_does_not_know_are_skipped_and_missing_ones_keep_their_defaults()
    {
        SceneObject longer = Read<SceneObject>("[[1,2,3],[0,0,0,1],[1,1,1],[0,0,0],[0.5,0.5,0.5],4,77,\"new\",[true]]");
        Assert.Equal((new Vector3(1, 2, 3), 4, 77), (longer.WorldPosition, longer.PrefabIndex, longer.IdInScene));
        SceneObject shorter = Read<SceneObject>("[[1,2,3],[0,0,0,1],[1,1,1],[0,0,0],[0.5,0.5,0.5]]");
        Assert.Equal((0, 0), (shorter.PrefabIndex, shorter.IdInScene));
    }

    [Theory]
    [InlineData("[null,[0,0,0,1]]")]                                             // a vector that is nil
    [InlineData("[[1,2,3],[0,0,0,1],[1,1,1],[0,0,0],[0,0,0],9999999999]")]     // a number beyond 32 bits
    [InlineData("[[1,2,\"x\"]]")]
    public void A_file_that_makes_no_sense_is_refused_whole(string json) =>
        Assert.ThrowsAny<Exception>(() => Read<SceneObject>(json));

    [Theory]
    [InlineData(55, false)]     // 63 bytes
    [InlineData(56, true)]      // 64 bytes
    public void Files_from_64_bytes_on_are_packed(int nameLength, bool isPacked)
    {
        ScenePrefabCatlog catalogue = new() { SceneName = new string('x', nameLength), Records = [new ScenePrefabRecord()] };
        byte[] file = SceneFiles.Write(catalogue);
        Assert.Equal(isPacked, file[1] is 0xC7 or 0xD4 or 0xD5 or 0xD6);
        Assert.Equal(catalogue.SceneName, SceneFiles.Read<ScenePrefabCatlog>(file).SceneName);
    }

    [Fact]
    public void Matrices_stand_column_by_column()
    {
        TerrainPatchDetails patch = Read<TerrainPatchDetails>("[[[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16]],[0,0,0],[1,1,1],3]");
        Matrix4 matrix = patch.LocalToWorldMtxs![0];
        Assert.Equal((5, new Vector3(13, 14, 15)), (matrix[0, 1], matrix.Translation));
        Assert.Equal(matrix, SceneFiles.Read<TerrainPatchDetails>(SceneFiles.Write(patch)).LocalToWorldMtxs![0]);
    }

    [Fact]
    public void One_packed_block_is_read_as_well()
    {
        byte[] file = MessagePackSerializer.ConvertFromJson($"[\"{new string('y', 200)}\",null]", MessagePackSerializerOptions.Standard.WithCompression(MessagePackCompression.Lz4Block));
        Assert.Equal(200, SceneFiles.Read<ScenePrefabCatlog>(file).SceneName!.Length);
    }

    private static T Read<T>(string json) where T : class => SceneFiles.Read<T>(MessagePackSerializer.ConvertFromJson(json));
}
