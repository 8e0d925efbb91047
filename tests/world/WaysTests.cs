using System.Diagnostics;
using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;

namespace Tovan.Vantorra.World.Tests;

/// <summary>How computer drivers get from any place of the desert to any other.</summary>
public sealed class WaysTests(ITestOutputHelper output) : FreshWorld
{
    [Fact]
    public void A_driver_finds_short_ways_over_open_ground_that_he_can_drive()
    {
        WorldContent.Offer();
        _ = WorldLand.Things;
        Stopwatch watch = Stopwatch.StartNew();
        GroundWays ways = new(WorldLand.Land);
        output.WriteLine($"made in {watch.Elapsed.TotalMilliseconds:0} ms");
        Random chance = new(1);
        int found = 0;
        double longest = 0;
        double detour = 0;
        watch.Restart();
        const int searches = 100;
        for (int i = 0; i < searches; i++)
        {
            Vector3 from = new(-1920 + chance.Next(-2500, 2500), 0, 640 + chance.Next(-2500, 2500));
            (float sine, float cosine) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            Vector3 to = from + (new Vector3(cosine, 0, sine) * 500);
            double before = watch.Elapsed.TotalMilliseconds;
            List<Vector3>? way = ways.Find(from, to);
            longest = Math.Max(longest, watch.Elapsed.TotalMilliseconds - before);
            if (way is not null)
            {
                found++;
                detour += way.Zip(way.Skip(1), static (a, b) => Vector2.Distance(Vectors.OnMap(a), Vectors.OnMap(b))).Sum() / 500;
            }
        }

        output.WriteLine($"{found} of {searches} found, {detour / found:0.00} of the straight line, {watch.Elapsed.TotalMilliseconds / searches:0.0} ms each, {longest:0} ms at most");
        Assert.InRange(found, searches * 0.8, searches);
        Assert.InRange(detour / found, 1, 1.4);
    }
}
