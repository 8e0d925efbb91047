using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Leans a wide ring with the land below it. A level one hides in a slope on one side, and stands over it on the other.</summary>
public sealed class LeansWithLand : Component
{
    private Vector3 _place = new(float.NaN);

    protected override void OnFrame()
    {
        Vector3 place = Transform.Position;
        if (place == _place || GroundRenderer.Current is not { Land: { } land })
        {
            return;
        }

        _place = place;
        float reach = Transform.LocalScale.X;
        Vector3 right = new(reach * 2, land.SurfaceAt(place.X + reach, place.Z) - land.SurfaceAt(place.X - reach, place.Z), 0);
        Vector3 ahead = new(0, land.SurfaceAt(place.X, place.Z + reach) - land.SurfaceAt(place.X, place.Z - reach), reach * 2);
        Transform.Rotation = Rotations.LookRotation(ahead, Vector3.Cross(ahead, right));
    }
}
