using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>What a camera is there to show.</summary>
/// <param name="At">Its middle.</param>
/// <param name="Radius">Metres from there in which nothing opens: it would be a part of it.</param>
/// <param name="Half">Half its size along its own axes, in metres.</param>
public readonly record struct Subject(Vector3 At, float Radius, Vector3 Half, Quaternion Turn)
{
    /// <summary>The opening is larger by this, so that its soft border hides nothing. As in shared.glsl.</summary>
    private const float Border = 1.25f;

    /// <summary>A ball.</summary>
    public Subject(Vector3 at, float radius) : this(at, radius, new Vector3(radius), Quaternion.Identity)
    {
    }

    /// <summary>Metres from its middle that it covers at most, seen from there.</summary>
    public float ReachSeenFrom(Vector3 eye)
    {
        Vector3 way = Vector3.Transform(Vector3.Normalize(At - eye), Quaternion.Conjugate(Turn));
        return Border * MathF.Sqrt(Vector3.Dot(Half * Half, Vector3.One - (way * way)));
    }

    /// <summary>From places relative to the eye into its own space, in which it reaches from -1 to 1.</summary>
    public Matrix4x4 Outline(Vector3 eye) =>
        Matrix4x4.CreateTranslation(eye - At) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Turn)) * Matrix4x4.CreateScale(Vector3.One / Half);
}
