using System.Numerics;

namespace Tovan.Vantorra.Car.Models;

/// <summary>One flat side of a cabin: corners at the lower left, lower right, upper right and upper left.</summary>
internal readonly record struct Pane(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 Inside)
{
    public float Width => Vector3.Distance(A, B);

    public float Height => Vector3.Distance(A, D);

    public Vector3 Outward
    {
        get
        {
            Vector3 normal = Vector3.Normalize(Vector3.Cross(B - A, D - A));
            return Vector3.Dot(normal, ((A + B + C + D) / 4) - Inside) < 0 ? -normal : normal;
        }
    }

    public Vector3 At(float across, float up) => Vector3.Lerp(Vector3.Lerp(A, B, across), Vector3.Lerp(D, C, across), up);
}
