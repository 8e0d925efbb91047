using System.Numerics;
using System.Text.Json;
using Tovan.Engine.Motion;

namespace Tovan.Engine.Tests;

public class CurveTests
{
    [Theory]
    [InlineData("", 3, 0)] // nothing drawn yet
    [InlineData("1 5; 2 7", 0, 5)] // held before
    [InlineData("1 5; 2 7", 9, 7)] // and after
    [InlineData("2 7; 1 5", 1.5, 6)] // in any order
    [InlineData("straight 0 0; 4 8", 1, 2)]
    [InlineData("0 0; 4 8", 1, 1.25)] // leaves gently
    [InlineData("0 0 2 2; 4 8 2 2", 1, 2)] // own tangents
    [InlineData("0 0; 1 10; 2 0", 1, 10)]
    public void A_curve_runs_through_its_keys_and_holds_its_ends(string keys, float time, float value)
    {
        Assert.Equal(value, Curve.Parse(keys).Evaluate(time), 1e-4f);
        string stored = JsonSerializer.Serialize(Curve.Parse(keys));
        Assert.Equal(value, JsonSerializer.Deserialize<Curve>(stored)!.Evaluate(time), 1e-4f);
    }

    [Fact]
    public void Weights_pull_the_curve_towards_a_tangent_and_infinite_tangents_jump()
    {
        Curve plain = new(new CurveKey(0, 0), new CurveKey(1, 1));
        Curve heavy = new(new CurveKey(0, 0) { OutWeight = 0.9f }, new CurveKey(1, 1) { InWeight = 0.1f });
        Assert.True(heavy.Evaluate(0.5f) < plain.Evaluate(0.5f) - 0.2f);
        Assert.Equal(heavy.Evaluate(0.5f), JsonSerializer.Deserialize<Curve>(JsonSerializer.Serialize(heavy))!.Evaluate(0.5f));
        Curve step = new(new CurveKey(0, 3, 0, float.PositiveInfinity), new CurveKey(1, 8));
        Assert.Equal(3, step.Evaluate(0.99f));
        Assert.Equal(8, step.Evaluate(1));
    }

    [Fact]
    public void A_spline_is_walked_at_an_even_pace_however_uneven_its_knots_are()
    {
        Spline spline = new();
        foreach (Vector3 knot in (ReadOnlySpan<Vector3>)[new(0, 0, 0), new(0, 0, 10), new(30, 2, 60), new(32, 2, 64), new(90, 0, 64)])
        {
            spline.Add(knot);
        }

        float step = spline.Length / 200;
        Vector3 last = spline.Evaluate(0).Position;
        int segment = 0;
        for (int i = 1; i <= 200; i++)
        {
            SplinePoint point = spline.Evaluate(i / 200f);
            Assert.InRange(Vector3.Distance(last, point.Position), step * 0.93f, step * 1.03f);
            Assert.True(Vector3.Dot(Vector3.Normalize(point.Position - last), point.Tangent) > 0.97f);
            Assert.Equal(0, Vector3.Dot(point.Up, point.Tangent), 1e-4f);
            Assert.InRange(point.Segment, segment, segment + 1);
            (segment, last) = (point.Segment, point.Position);
        }

        Assert.Equal(3, segment);
        Assert.Equal(new Vector3(90, 0, 64), last);
    }
}
