/*
 * Checks the two ways from JSON to objects. Json writes and reads plain objects and passes over
 * names it does not know. Assets.Load builds typed data assets that can refer to each other, and
 * refuses a file with an unknown name.
 */
using System.Numerics;

namespace Tovan.Engine.Tests.Storage;

public class DataFormTests
{
    private sealed class Saved
    {
        public int B = 1;
        public string A { get; set; } = "<&>é";
        public Vector2 Point = new(0.5f, 2);
    }

    [Fact]
    public void Json_keeps_names_order_and_letters()
    {
        // A comes before B although B is declared first, and the letters are written without
        // escapes.
        Assert.Equal("""{"A":"<&>é","B":1,"Point":{"x":0.5,"y":2}}""", Json.Write(new Saved()));
        // A small b finds B, and the absent A keeps its initial value. Point is replaced as a
        // whole, so its x becomes 0 and does not stay 0.5.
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
        // The text "b" in the basis field names another asset, and loading that by name gives the
        // very same object.
        Assert.Same(Assets.Load<Tuning>("b"), tuning.Basis);
        Assert.Equal(5, tuning.Basis!.Mass);
        Assert.Null(Assets.Load<Tuning>("c"));
        Assert.Contains(folder.Complaints, static c => c.Contains("Tuning has no 'mas'"));
    }
}
