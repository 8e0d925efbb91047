using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Stage.Scenes;

/// <summary>A blue block that the camera must see, on a green floor. Its left half stands behind a yellow wall, which opens there; the floor stays whole.</summary>
public sealed class Openings : StageScene
{
    public override void Build()
    {
        Vector3 half = new(0.9f, 0.75f, 2.2f);
        Add(new(0, 0.75f, 0), half, 0x2040FF).Layer = Layers.CarBody;
        Add(new(0, -0.1f, 0), new(4, 0.1f, 8), 0x20C040);
        Add(new(-2, 1, -3.2f), new(2, 1, 0.1f), 0xFFC020);

        SceneObject eye = new("Eye") { Tag = "MainCamera" };
        Camera camera = eye.AddComponent<Camera>();
        eye.Transform.Position = new Vector3(0, 2.6f, -7.5f);
        eye.Transform.LookAt(new Vector3(0, 0.7f, 0));
        camera.Subject = new Subject(new Vector3(0, 0.75f, 0), 0.8f, half, Quaternion.Identity);
    }

    private static SceneObject Add(Vector3 at, Vector3 half, int colour)
    {
        MeshBuilder builder = new();
        builder.Box(default, half * 2, 0.01f, new Paint(colour, 1, 0, 1));
        SceneObject made = new("Block");
        made.Transform.Position = at;
        MeshRenderer renderer = made.AddComponent<MeshRenderer>();
        renderer.Mesh = builder.Build();
        renderer.Material = Assets.Load<Material>("materials/Painted");
        return made;
    }
}
