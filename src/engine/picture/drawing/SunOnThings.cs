using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>Works out how much sun reaches each thing beyond the shadow map: dunes shade it there, and without that map houses and rocks as well.</summary>
/// <remarks>Whole streets come into the world at once, far away, so they take turns. Near the eye nothing waits: a car that drives into the shade of a house is asked for in each frame.</remarks>
public static class SunOnThings
{
    /// <summary>They take a millisecond.</summary>
    private const int FarThingsAFrame = 30;

    /// <summary>Metres. A thing that is farther away is small, and the border of such a shade is soft.</summary>
    internal const float Near = 120;

    /// <summary>Metres from the middle to a corner of a truck, a market stall or a paved place. A larger thing is seldom in the shade as a whole.</summary>
    private const float LargestShaded = 4.6f;

    private static LandSun s_sun;
    private static int s_sunNumber;

    /// <summary>Once a frame.</summary>
    /// <param name="hasShadowMap">Otherwise things throw a simple shadow, which is worked out as well.</param>
    public static void Update(in LandSun sun, Vector3 eye, bool hasShadowMap)
    {
        bool isNewSun = sun != s_sun;
        if (isNewSun)
        {
            // Another scene has another sun: what came under the old one would stay in its shade.
            s_sun = sun;
            s_sunNumber++;
        }

        // The first picture of a place is made behind another: there all may come at once.
        int left = isNewSun ? int.MaxValue : FarThingsAFrame;
        long turn = Clock.FrameNumber & 7;
        foreach (MeshRenderer renderer in MeshRenderer.All)
        {
            bool isNew = renderer.SunNumber != s_sunNumber;
            if (!isNew && renderer.SunVersion == renderer.Transform.Version)
            {
                continue;
            }

            bool isFar = Vector3.DistanceSquared(renderer.Transform.Position, eye) > Near * Near;
            if (isFar && left-- <= 0)
            {
                continue;
            }

            // SPEED: a car by the dunes is looked at in each eighth frame, since these are soft and dear.
            Bounds box = renderer.Bounds;
            if (isNew || isFar || (renderer.Id & 7) == turn)
            {
                renderer.SunNumber = s_sunNumber;
                renderer.SunVersion = renderer.Transform.Version;
                renderer.SunOverDunes = sun.OverDunes(box.Centre + new Vector3(0, box.Extents.Y * 0.5f, 0));
            }

            renderer.SunReach = renderer.SunOverDunes * PastThings(renderer, box, sun.Shades);
        }

        if (!hasShadowMap)
        {
            StandingShade.MeasureAll(sun, eye, isNewSun ? int.MaxValue : FarThingsAFrame / 2);
        }
    }

    private static float PastThings(MeshRenderer renderer, in Bounds box, ShadeField? shades) => shades switch
    {
        null => 1,
        _ when renderer.HasRoof => 0,
        _ when box.Extents.LengthSquared() < LargestShaded * LargestShaded => shades.SunPast(box.Centre, MathF.Min(box.Extents.X, box.Extents.Z) * 2),
        _ => 1,
    };
}
