using System.Numerics;
using MessagePack;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Tests.Storage;

public class DataFormTests
{
    [MessagePackObject]
    public sealed class Thing
    {
        [Key(0)] public Vector3 Position { get; set; }
        [Key(1)] public Quaternion Rotation { get; set; }
        [Key(2)] public int[] Numbers { get; set; } = [];
    }

    [Fact]
    public void Binary_records_are_plain_when_small_and_packed_from_64_bytes_on()
    {
        Thing small = new() { Position = new Vector3(1, 2, 3), Rotation = new Quaternion(0, 0, 0, 1), Numbers = new int[22] };
        byte[] plain = PackedData.Write(small);
        Assert.Equal((63, 0x93, 0x93, 0xCA), (plain.Length, plain[0], plain[1], plain[2]));

        small.Numbers = new int[23];
        byte[] packed = PackedData.Write(small);
        Assert.Equal((0x92, 0xD4, 98), (packed[0], packed[1], packed[2]));
        Thing read = PackedData.Read<Thing>(packed);
        Assert.Equal((small.Position, small.Rotation, 23), (read.Position, read.Rotation, read.Numbers.Length));

        byte[] single = MessagePackSerializer.Serialize(small, PackedData.Options.WithCompression(MessagePackCompression.Lz4Block));
        Assert.Equal((byte)99, single[2]);
        Assert.Equal(small.Position, PackedData.Read<Thing>(single).Position);
    }

    [Theory]
    [InlineData("[1, 2, 3]", 3)] // whole numbers
    [InlineData("[1.0, 2.0, 3.0, \"more\"]", 3)]
    [InlineData("[1, 2]", 0)]
    public void Vectors_are_read_leniently(string json, float z) =>
        Assert.Equal(new Vector3(1, 2, z), PackedData.Read<Vector3>(MessagePackSerializer.ConvertFromJson(json)));

    [Fact]
    public void A_matrix_is_written_column_by_column()
    {
        Matrix4 move = Matrix4.Translate(new Vector3(7, 8, 9));
        string json = MessagePackSerializer.ConvertToJson(PackedData.Write(move), PackedData.Options);
        Assert.Equal("[1,0,0,0,0,1,0,0,0,0,1,0,7,8,9,1]", json);
        Assert.Equal(move, PackedData.Read<Matrix4>(PackedData.Write(move)));
    }

    [Fact]
    public void A_missing_vector_is_an_error() =>
        Assert.Throws<MessagePackSerializationException>(() => PackedData.Read<Vector3>(new byte[] { 0xC0 }));

    private sealed class Saved
    {
        public int B = 1;
        public string A { get; set; } = "<&>é";
        public Vector2 Point = new(0.5f, 2);
    }

    [Fact]
    public void Json_keeps_names_order_and_letters()
    {
        Assert.Equal("""{"A":"<&>é","B":1,"Point":{"x":0.5,"y":2}}""", Json.Write(new Saved()));
        Saved read = Json.Read<Saved>("""{"b":7,"Unknown":[1],"Point":{"y":3}}""")!;
        Assert.Equal((1, "<&>é", new Vector2(0, 3)), (read.B, read.A, read.Point));
    }

    public enum Grade { Low, High }

    public sealed class Tuning : DataAsset, IContentFilled
    {
        public Dictionary<Grade, Vector3> Offsets = [];
        public Tuning? Basis;
        public float Mass = 5;
        [Transient] public bool IsFilled;

        public void OnFilled() => IsFilled = true;
    }

    [Fact]
    public void Data_assets_are_typed_and_shared()
    {
        using ContentFolder folder = new(
            ("a.json", """{ "type": "Tuning", "mass": 7 /* kg */, "offsets": { "High": "1 2 3" }, "basis": "b" }"""),
            ("b.json", """{ "type": "Tuning" }"""),
            ("c.json", """{ "type": "Tuning", "mas": 7 }"""));

        Tuning tuning = Assets.Load<Tuning>("a")!;
        Assert.Empty(folder.Complaints);

        Assert.Equal((7f, new Vector3(1, 2, 3), true), (tuning.Mass, tuning.Offsets[Grade.High], tuning.IsFilled));
        Assert.Same(Assets.Load<Tuning>("b"), tuning.Basis);
        Assert.Equal(5, tuning.Basis!.Mass);
        Assert.Null(Assets.Load<Tuning>("c"));
        Assert.Contains(folder.Complaints, static c => c.Contains("Tuning has no 'mas'"));
    }
}
