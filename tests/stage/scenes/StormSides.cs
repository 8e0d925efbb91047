using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.World;

namespace Tovan.Stage.Scenes;

/// <summary>The storm round one place of the world, seen from eight sides, 20 frames each: take frame 18, 38 and so on.</summary>
/// <remarks>STORM="x z radius" chooses the place, f1 to f6 the quality.</remarks>
public sealed class StormSides : StageScene
{
    // Metres from the wall, inside below 0; heading against the way out; metres above the ground; pitch.
    private static readonly (float Outside, float Heading, float Height, float Pitch)[] s_sides =
    [
        (-600, 0, 3, 0), (-250, 40, 3, -4), (-40, 0, 3, -8), (-30, 90, 3, -4),
        (30, 180, 3, -4), (200, 180, 3, -4), (300, 270, 3, -4), (-450, 0, 250, 8),
    ];

    public override void Build()
    {
        float[] storm = [.. (Environment.GetEnvironmentVariable("STORM") ?? "-1400 1500 700").Split(' ').Select(float.Parse)];
        Vector3 centre = new(storm[0], 0, storm[1]);
        Environment.SetEnvironmentVariable("VIEW", $"{centre.X} {centre.Z} 0 3 0 62");
        new World().Build();
        CirclePoisonView wall = SceneObject.Instantiate(Assets.Load<SceneObject>("match/CircleOfPoison")!).GetComponent<CirclePoisonView>()!;
        wall.SetCenter(centre);
        wall.SetRadius(storm[2]);
        wall.SceneObject.AddComponent<Round>().Show = side => Look(centre, storm[2], s_sides[side % s_sides.Length]);
    }

    private static void Look(Vector3 centre, float radius, (float Outside, float Heading, float Height, float Pitch) side)
    {
        Transform eye = Camera.Main!.Transform;
        Vector3 at = centre + new Vector3(0, 0, radius + side.Outside);
        eye.Position = at with { Y = WorldLand.Land.SurfaceAt(at.X, at.Z) + side.Height };
        eye.EulerAngles = new Vector3(side.Pitch, side.Heading, 0);
    }

    private sealed class Round : Component
    {
        private int _frames;

        public Action<int> Show { get; set; } = null!;

        protected override void OnFrame() => Show(_frames++ / 20);
    }
}
