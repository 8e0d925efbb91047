using Tovan.Engine.Maths;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay;

/// <content>What lies before the car's nose, wherever the camera looks.</content>
public partial class SelfPlayerView
{
    // Degrees, and metres.
    private const float SightAngle = 50;
    private const float SightRange = 1000;
    private const float EyeHeight = 1.5f;

    public bool CheckInCarFrustum(Vector3 position)
    {
        if (Car() is not { } car)
        {
            return false;
        }

        // From a little behind, so that a car beside the own one counts.
        Vector3 eye = car.LogicTransform.TransformPoint(new Vector3(0, EyeHeight, -10));
        return Frustum.FromPose(eye, car.LogicTransform.Rotation, SightAngle, 16 / 9f, 0.1f, SightRange).Sees(new Bounds(position, Vector3.Zero));
    }
}
