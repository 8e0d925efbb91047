using System.Numerics;

namespace Tovan.Engine.Terrain;

/// <summary>Something large that keeps the sun off the ground around it: a box, or a pillar.</summary>
/// <param name="Middle">On the map.</param>
/// <param name="Along">Where its own z axis points on the map.</param>
/// <param name="Half">Metres from its middle to its sides, across and along; of a pillar the radius.</param>
/// <param name="Bottom">Metres; the sun may shine through below a palm's crown.</param>
/// <param name="Top">Metres.</param>
/// <param name="Strength">The part of the light that it holds back.</param>
public readonly record struct ShadeCaster(Vector2 Middle, Vector2 Along, Vector2 Half, float Bottom, float Top, bool IsPillar, float Strength = 1)
{
    /// <summary>Whether it stands between a place and the sun.</summary>
    /// <param name="towards">Level, one metre long.</param>
    /// <param name="rise">Metres that the light comes down on each level metre.</param>
    public bool Hides(Vector3 place, Vector2 towards, float rise)
    {
        Vector2 away = new Vector2(place.X, place.Z) - Middle;
        (float enter, float leave) = IsPillar ? ThroughPillar(away, towards) : ThroughBox(away, towards);
        enter = MathF.Max(enter, 0);
        return leave > enter && place.Y + (enter * rise) < Top && place.Y + (leave * rise) > Bottom;
    }

    /// <summary>The part of the sun that it hides. Four looks, each from another corner of the place to another edge of the sun: shadows grow softer with their length.</summary>
    /// <param name="aside">Metres from the place's middle to its corners, along each axis.</param>
    public float Hidden(Vector3 place, Vector2 towards, float rise, float aside)
    {
        const float sunWidth = 0.025f;
        Vector2 across = new Vector2(towards.Y, -towards.X) * sunWidth;
        int hidden = Hides(place + new Vector3(aside, 0, aside), towards + across, rise * (1 + sunWidth)) ? 1 : 0;
        hidden += Hides(place + new Vector3(-aside, 0, aside), towards + across, rise * (1 - sunWidth)) ? 1 : 0;
        hidden += Hides(place + new Vector3(aside, 0, -aside), towards - across, rise * (1 + sunWidth)) ? 1 : 0;
        hidden += Hides(place - new Vector3(aside, 0, aside), towards - across, rise * (1 - sunWidth)) ? 1 : 0;
        return hidden / 4f;
    }

    /// <summary>Whether a place on the map lies under it.</summary>
    public bool StandsAt(Vector2 place)
    {
        Vector2 away = place - Middle;
        return IsPillar
            ? away.LengthSquared() < Half.X * Half.X
            : MathF.Abs(Vector2.Dot(away, new Vector2(Along.Y, -Along.X))) < Half.X && MathF.Abs(Vector2.Dot(away, Along)) < Half.Y;
    }

    private (float Enter, float Leave) ThroughPillar(Vector2 away, Vector2 towards)
    {
        float along = -Vector2.Dot(away, towards);
        float within = (Half.X * Half.X) - away.LengthSquared() + (along * along);
        float half = MathF.Sqrt(MathF.Max(within, 0));
        return (along - half, along + half);
    }

    private (float Enter, float Leave) ThroughBox(Vector2 away, Vector2 towards)
    {
        Vector2 across = new(Along.Y, -Along.X);
        (float enterAcross, float leaveAcross) = Between(Vector2.Dot(away, across), Vector2.Dot(towards, across), Half.X);
        (float enterAlong, float leaveAlong) = Between(Vector2.Dot(away, Along), Vector2.Dot(towards, Along), Half.Y);
        return (MathF.Max(enterAcross, enterAlong), MathF.Min(leaveAcross, leaveAlong));
    }

    /// <summary>When a ray is between two parallel sides.</summary>
    private static (float Enter, float Leave) Between(float from, float speed, float half)
    {
        const float still = 1e-4f;
        speed = MathF.Abs(speed) < still ? still : speed;
        float one = (-half - from) / speed;
        float other = (half - from) / speed;
        return one < other ? (one, other) : (other, one);
    }
}
