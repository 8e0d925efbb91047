using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World;

/// <summary>Table mountains, spires and towers: they show the way from kilometres off, so all of them stand in the scene from the start, and nobody can drive into one that is not solid yet.</summary>
public sealed class Landmarks : Component
{
    protected override void OnCreated()
    {
        ThingShades.Measure(WorldLand.Land, WorldLand.Things).Forget();
        ThingOutlines.Measure(WorldLand.Land, WorldLand.Things).Forget();
        foreach (Thing thing in WorldLand.Things)
        {
            if (!thing.IsLandmark)
            {
                continue;
            }

            SceneObject mark = SceneObject.AddChild(thing.Kind.Name);
            mark.Transform.LocalPosition = thing.Place;
            mark.Transform.LocalEulerAngles = thing.Turn;
            mark.Transform.LocalScale = thing.Scale;
            ThingTemplates.Fill(mark, thing.Mesh);

            // The coarser mesh that throws its shadow would spot the finer one that is seen.
            mark.GetComponent<MeshRenderer>()!.ReceivesShadow = false;
        }
    }
}
