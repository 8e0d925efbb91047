using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.World;

/// <summary>Keeps cars in the world: behind the fence that they see stands a wall that no jump gets over.</summary>
public sealed class WorldEdge : Component
{
    /// <summary>Metres from the origin to the fence.</summary>
    public const float Fence = WorldLand.HalfSide - 50;

    private const float Thickness = 20;
    private const float Height = 1200;

    protected override void OnCreated()
    {
        for (int i = 0; i < 4; i++)
        {
            Vector3 outward = i switch { 0 => Vector3.UnitX, 1 => -Vector3.UnitX, 2 => Vector3.UnitZ, _ => -Vector3.UnitZ };
            SceneObject wall = SceneObject.AddChild("Wall");
            wall.Layer = Layers.Building;
            wall.Transform.LocalPosition = outward * (Fence + 2 + (Thickness / 2));
            wall.AddComponent<BoxCollider>().Size = i < 2 ? new Vector3(Thickness, Height, 2 * WorldLand.HalfSide) : new Vector3(2 * WorldLand.HalfSide, Height, Thickness);
        }
    }
}
