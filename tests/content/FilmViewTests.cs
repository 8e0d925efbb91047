using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;

namespace Tovan.Content.Tests;

public sealed class FilmViewTests : FreshWorld
{
    /// <summary>Metres to the sides, up, and from the middle to either end.</summary>
    private static readonly Vector3 s_car = new(1, 1.8f, 2.4f);

    /// <summary>Of the window's width the last case leaves hardly more than a square.</summary>
    [Theory]
    [InlineData("match/films/Timeline_Car_Loading_Waiting")]
    [InlineData("match/films/Timeline_Car_Waiting_Running")]
    [InlineData("tutorial/films/GuideVideo_02")]
    [InlineData("tutorial/films/GuideVideo_03")]
    public void A_film_of_a_car_shows_all_of_it_in_a_narrow_window_too(string name)
    {
        foreach (float part in (ReadOnlySpan<float>)[1, 0.75f, 0.53f])
        {
            Camera main = new SceneObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
            main.Viewport = new Rect(0, 0, part, 1);
            SceneObject made = Assets.Load<Template>(name)!.Instantiate();
            Timeline film = made.GetComponent<Timeline>()!;
            film.Play();
            while (film.IsPlaying)
            {
                FrameLoop.RunFrame(0.1);
                Assert.All(Corners(), corner => Assert.True(main.WorldToViewport(corner).X is > 0 and < 1, $"{name} in {part:P0} of the window cuts the car off after {film.Time:0.0} s."));
            }

            FrameLoop.Reset();
        }
    }

    private static IEnumerable<Vector3> Corners() =>
        from x in (int[])[-1, 1] from y in (int[])[0, 1] from z in (int[])[-1, 1] select new Vector3(x, y, z) * s_car;
}
