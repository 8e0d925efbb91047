/*
 * Checks that SunOnThings settles the sun for a near thing in one update and spreads many far ones
 * over several. House makes a shade caster, Behind gives a point on its side away from the sun,
 * and Put places a renderer there. SunReach is therefore expected to become 0 for all things
 * placed.
 */
using System.Numerics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Tests;

public sealed class SunOnThingsTests
{
    private readonly Land _land = new(new RoadNet([[new(0, -400), new(0, 0), new(0, 400)]]));

    /// <summary>Thousands of things come into the world when the town comes near.</summary>
    [Fact]
    public void New_things_far_away_take_turns_and_near_ones_know_their_sun_at_once()
    {
        FrameLoop.Reset();
        // The ray to the sun climbs 0.4 for each metre towards -x. From a thing 7 metres behind
        // the house it is 0.5 + 2.8 = 3.3 metres up at the centre, below the top at 5.
        Vector3 toSun = Vector3.Normalize(new Vector3(-1, 0.4f, 0));
        Vector2 here = new(80, 80);
        Vector2 there = new(80, 380);
        _land.ShadeCasters = [House(here), House(there)];
        LandSun sun = new(_land, toSun, _land.ShadesFor(toSun));
        Vector3 eye = Behind(here, 20);
        // Runs once before the things exist, so the next update meets them as new.
        SunOnThings.Update(sun, eye, hasShadowMap: true);

        MeshRenderer near = Put(here);
        MeshRenderer[] far = [.. Enumerable.Range(0, 90).Select(_ => Put(there))];
        SunOnThings.Update(sun, eye, hasShadowMap: true);
        Assert.Equal(0, near.SunReach);
        // Some of the 90 must have had their turn, but at most half.
        Assert.InRange(far.Count(static thing => thing.SunReach == 0), 1, 45);
        for (int i = 0; i < 10; i++)
        {
            SunOnThings.Update(sun, eye, hasShadowMap: true);
        }

        Assert.All(far, static thing => Assert.Equal(0, thing.SunReach));
    }

    private ShadeCaster House(Vector2 at)
    {
        float ground = _land.HeightAt(at.X, at.Y);
        return new(at, Vector2.UnitY, new(6, 6), ground - 5, ground + 5, IsPillar: false);
    }

    private Vector3 Behind(Vector2 house, float metres) => new(house.X + metres, _land.HeightAt(house.X, house.Y) + 0.5f, house.Y);

    private MeshRenderer Put(Vector2 house)
    {
        MeshRenderer thing = new SceneObject("Thing").AddComponent<MeshRenderer>();
        thing.Mesh = new Mesh();
        thing.Transform.Position = Behind(house, 7);
        return thing;
    }
}
