using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Stage.Scenes;

/// <summary>Interface in the world: signs that turn to the camera, one of them half behind a dune, beside a panel on the window.</summary>
public sealed class Signs : StageScene
{
    public override void Build()
    {
        Land land = Assets.Load<Land>("lands/Desert")!;
        StageLand.Add(land, new Vector3(12, 118, 0));

        SceneObject eye = new("Camera") { Tag = "MainCamera" };
        eye.AddComponent<Camera>();
        eye.Transform.Position = new Vector3(0, land.HeightAt(0, 0) + 3, 0);
        eye.Transform.EulerAngles = new Vector3(4, 0, 0);
        foreach ((float x, float z) in (ReadOnlySpan<(float, float)>)[(-2.5f, 9), (3, 14), (-9, 30), (8, 45), (-14, 90), (20, 140)])
        {
            Stand(new Vector3(x, land.HeightAt(x, z), z), eye.Transform.Rotation);
        }
    }

    private static void Stand(Vector3 place, Quaternion facing)
    {
        SceneObject sign = new("Sign", typeof(RectTransform));
        RectTransform rect = (RectTransform)sign.Transform;
        rect.Pivot = new Vector2(0.5f, 0);
        rect.SizeDelta = new Vector2(420, 300);
        rect.SetPose(place, facing);
        rect.LocalScale = new Vector3(0.01f);
        sign.AddComponent<Canvas>().Space = CanvasSpace.World;
        Assets.Load<Template>("stage/widgets/Signpost")!.Instantiate(rect);
    }
}
