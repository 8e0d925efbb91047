using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.World;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Lifts its object to the land: heights in its file count from there.</summary>
public sealed class StandsOnLand : Component
{
    /// <summary>Metres between two looks at the ground.</summary>
    private const float Step = 4;

    /// <summary>Metres that a floor has to stay above the ground.</summary>
    private const float Clear = 0.04f;

    /// <summary>Metres along x and z of a floor that no ground may reach through; none for what stands on a spot.</summary>
    public Vector2 Size { get; set; }

    /// <summary>Call it before the object is switched on: bodies start from where they are then.</summary>
    public static void Settle(SceneObject root)
    {
        foreach (StandsOnLand one in root.GetComponentsInChildren<StandsOnLand>(includeInactive: true))
        {
            one.Transform.Position += new Vector3(0, one.Highest() - one.Transform.Position.Y + one.Transform.LocalPosition.Y, 0);
        }
    }

    private float Highest()
    {
        float highest = float.MinValue;
        for (float x = -Size.X / 2; x <= Size.X / 2; x += Step)
        {
            for (float z = -Size.Y / 2; z <= Size.Y / 2; z += Step)
            {
                Vector3 at = Transform.Position + Vector3.Transform(new Vector3(x, 0, z), Transform.Rotation);
                highest = MathF.Max(highest, WorldLand.Land.SurfaceAt(at.X, at.Z));
            }
        }

        return highest + (Size == default ? 0 : Clear);
    }
}
