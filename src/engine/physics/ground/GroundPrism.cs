using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>A triangle of the ground with the earth below it, so that what sank in is pushed up again.</summary>
internal readonly struct GroundPrism(JVector a, JVector b, JVector c) : ISupportMappable
{
    /// <summary>Metres.</summary>
    private const float Depth = 10;

    public void SupportMap(in JVector direction, out JVector result)
    {
        float alongA = JVector.Dot(a, direction);
        float alongB = JVector.Dot(b, direction);
        float alongC = JVector.Dot(c, direction);
        result = alongA >= alongB ? (alongA >= alongC ? a : c) : (alongB >= alongC ? b : c);
        if (direction.Y < 0)
        {
            result.Y -= Depth;
        }
    }

    public void GetCenter(out JVector point)
    {
        point = (a + b + c) * (1f / 3);
        point.Y -= Depth / 2;
    }
}
