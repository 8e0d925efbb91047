using System.Numerics;
using System.Runtime.CompilerServices;
using Tovan.Engine;
using Tovan.Engine.Content;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car.Models;

namespace Tovan.Vantorra.Car;

/// <summary>Gives the template of a view the body, wheels and places of one car model: <c>carModel="4"</c>.</summary>
internal static class CarDresser
{
#pragma warning disable CA2255 // Templates may be read before any code of this assembly has run.
    [ModuleInitializer]
#pragma warning restore CA2255
    internal static void Register() => ContentElements.RegisterAttribute("carModel", static (node, text) => Dress(node.Object, ContentValues.Parse<int>(text)));

    private static void Dress(SceneObject root, int number)
    {
        CarArt.Offer();
        CarModel model = CarArt.ModelOf(number) ?? throw new FormatException($"there is no recipe of car {number}");
        CarView view = root.GetComponent<CarView>() ?? throw new FormatException("only a CarView can wear a car model");
        Transform body = root.Transform.Find("View")!;
        int coarsest = model.Levels.Count - 1;
        foreach (string piece in model.Levels[0].Keys)
        {
            SceneObject part = (body.Find(piece) ?? body.SceneObject.AddChild(piece).Transform).SceneObject;
            AddRenderer(part, Assets.Load<Mesh>(CarArt.LocationOf(number, coarsest, piece)), "materials/Painted");
            FitPanel(part, model.Levels[0][piece].Bounds);
        }

        // The shared template knows what any car may have.
        foreach (Transform part in body.CopyChildren())
        {
            if (!model.Levels[0].ContainsKey(part.Name))
            {
                EngineObject.DestroyNow(part.SceneObject);
            }
        }

        AddWheels(root, view, model, number);
        view.MeshRenderers = body.SceneObject.GetComponentsInChildren<MeshRenderer>(includeInactive: true);
        view.MainMeshRenderer = body.Find("Body")!.SceneObject.GetComponent<MeshRenderer>();
        view.IgnoreFindInChildsMeshes = [root.Transform.Find("Wheels")!];
        view.LightRenderer = body.Find("BrakeLights")?.SceneObject.GetComponent<MeshRenderer>();
        if (root.GetComponent<DistanceCarLODGroupRuntime>() is { } levels)
        {
            levels.carIdArt = number;
            levels.lods[0].lodAssetPath = CarArt.LocationOf(number, 0, "Body");
        }

        if (root.GetComponent<GroundShade>() is { } shade)
        {
            Vector3 size = model.Bounds.Size;
            shade.Size = new Vector2(size.X + 1.1f, size.Z + 1.1f);
        }

        Place(root.Transform, model);
    }

    private static void AddWheels(SceneObject root, CarView view, CarModel model, int number)
    {
        Transform wheels = root.Transform.Find("Wheels")!;
        for (int i = 0; i < model.Wheels.Count; i++)
        {
            CarWheel wheel = model.Wheels[i];
            string name = CarArt.WheelName(model, i);

            // Track and camber turn the pivot, springs and speed what is below it.
            SceneObject pivot = wheels.SceneObject.AddChild(name);
            pivot.Transform.LocalPosition = wheel.Place;
            SceneObject seen = pivot.AddChild("Wheel");
            AddRenderer(seen.AddChild("Tyre"), Assets.Load<Mesh>(CarArt.LocationOf(number, wheel.Mesh.Coarser.Length, name)), "materials/Wheel");
            switch (name)
            {
                case "FL":
                    view.FL_WheelView = seen.Transform;
                    break;
                case "FR":
                    view.FR_WheelView = seen.Transform;
                    break;
                case "BL":
                    view.BL_WheelView = seen.Transform;
                    break;
                case "BR":
                    view.BR_WheelView = seen.Transform;
                    break;
            }
        }

        // Wheels between the axles have no springs of their own in the simulation.
        foreach (string side in (ReadOnlySpan<string>)["L", "R"])
        {
            if (wheels.Find($"M{side}/Wheel") is { } middle)
            {
                middle.SceneObject.AddComponent<TwinWheel>().Lead = wheels.Find($"B{side}/Wheel");
            }
        }
    }

    /// <summary>What can come off gets its collider, its hinges and the places where it feels hits from its own box.</summary>
    private static void FitPanel(SceneObject part, Bounds box)
    {
        if (part.GetComponent<BoxCollider>() is { } collider)
        {
            (collider.Centre, collider.Size) = (box.Centre, Vector3.Max(box.Size, new Vector3(0.04f)));
        }

        if (part.GetComponent<DetachableObject>() is not { } panel)
        {
            return;
        }

        panel.DamageCheckPoints = [box.Centre];
        for (int i = 0; i < panel.Joints.Count; i++)
        {
            panel.Joints[i] = panel.Joints[i] with { hingeAnchor = box.Centre + (panel.Joints[i].hingeAnchor * box.Extents) };
        }
    }

    private static void AddRenderer(SceneObject part, Mesh? mesh, string material)
    {
        MeshRenderer renderer = part.AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.Material = Assets.Load<Material>(material);
    }

    /// <summary>Whatever is named like one of the model's places goes there: pipes smoke where they end.</summary>
    private static void Place(Transform below, CarModel model)
    {
        for (int i = 0; i < below.ChildCount; i++)
        {
            Transform child = below.GetChild(i);
            if (child.Name is "View" or "Wheels")
            {
                continue;
            }

            if (model.Anchors.TryGetValue(child.Name, out Vector3 place))
            {
                child.LocalPosition = place;
            }
            else if (child.Name.StartsWith("Exhaust", StringComparison.Ordinal))
            {
                // One pipe less, or none at all.
                child.SceneObject.SetActive(false);
            }

            Place(child, model);
        }
    }
}
