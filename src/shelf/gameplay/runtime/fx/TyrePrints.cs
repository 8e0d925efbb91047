/*
 * Casts a ray straight down from the tyre in each frame and adds the point hit on the Terrain
 * layer to the generator, whose points are cleared at creation; without generator, tyre or ground
 * the frame adds nothing.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Layers = Tovan.Engine.Layers;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Lays a print below a tyre that belongs to no car.</summary>
public sealed class TyrePrints : Component
{
    private ProceduralPrintsMeshGenerator? Generator;

    public SceneObject? Tyre { get; set; }

    protected override void OnCreated()
    {
        Generator = GetComponent<ProceduralPrintsMeshGenerator>();
        Generator?.ClearPoints();
    }

    protected override void OnFrame()
    {
        if (Generator && Tyre && PhysicsWorld.Raycast(Tyre.Transform.Position, -Vector3.UnitY, out RayHit ground, layerMask: Layers.Mask("Terrain")))
        {
            Generator.Add(ground.Point, Tyre.Transform.EulerAngles.Z);
        }
    }
}
