using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.World;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Makes a game of each ramp in reach.</summary>
public sealed class RampLeaps : Component
{
    /// <summary>Metres each way from the origin: what the big map shows.</summary>
    private const float Reach = 1856;

    public SceneObject? Template { get; set; }

    protected override void OnCreated()
    {
        foreach (Thing thing in WorldLand.Things)
        {
            if (thing.Kind.Name == "Ramp" && MathF.Max(MathF.Abs(thing.Place.X), MathF.Abs(thing.Place.Z)) < Reach)
            {
                SceneObject leap = SceneObject.Instantiate(Template!, Transform);
                leap.Transform.SetPose(thing.Place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, thing.Turn.Y * MathEx.DegreesToRadians));
                StandsOnLand.Settle(leap);
            }
        }
    }
}
