using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>The films between the lessons.</summary>
public sealed class FilmTests : Valley
{
    private const string Name = "Trial";

    [Theory]
    [InlineData(ETutorialCGType.None, 0, 0)]
    [InlineData(ETutorialCGType.EasyMovie, 0, 0)]
    [InlineData(ETutorialCGType.Video, 2, 2.1)]
    [InlineData(ETutorialCGType.Timeline, 0.9, 1.1)]
    public void A_film_of_any_kind_ends_also_while_game_time_stands_still(ETutorialCGType kind, double least, double most)
    {
        (TutorialCGManager films, string name) = Load(kind);
        Clock.TimeScale = 0;
        films.Showview();
        Assert.Equal(kind != ETutorialCGType.Timeline, films._rawImage!.SceneObject.ActiveSelf);

        GameTask film = films.PlayCGByName(name, autoHide: true, maxTime: 1);
        double seconds = 0;
        for (; !film.IsDone && seconds < 10; seconds += 0.02)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.InRange(seconds, least, most);
        Assert.Equal("", Faults);
    }

    /// <summary>Whoever has seen enough may go on. Who only pulls the hand brake does not know yet that a film begins.</summary>
    [Theory]
    [InlineData(0.8, false)]
    [InlineData(1.2, true)]
    public void A_film_is_skipped_by_whoever_has_seen_it(double pressedAt, bool isSkipped)
    {
        (TutorialCGManager films, string name) = Load(ETutorialCGType.Timeline);
        GameTask film = films.PlayCGByName(name, autoHide: true, maxTime: 2);
        Run(pressedAt);
        Input.Feed.Press(Key.Space);
        Run(0.1);
        Input.Feed.Release(Key.Space);
        Assert.Equal(isSkipped, film.IsDone);
        Run(2);
        Assert.True(film.IsDone);

        static void Run(double seconds)
        {
            for (double at = 0; at < seconds; at += 0.02)
            {
                FrameLoop.RunFrame(0.02);
            }
        }
    }

    private (TutorialCGManager Films, string Name) Load(ETutorialCGType kind)
    {
        Open();
        Assets.Provide($"Assets/Vantorra/BundleResources/Tutorial/Video/{Name}.mp4", static () => new VideoClip { Duration = 2 });
        SceneObject view = new("Films");
        view.SetActive(false);
        TutorialCGManager films = view.AddComponent<TutorialCGManager>();
        films._CGType = kind;
        films.cgPlayer_video = view.AddComponent<TutorialCGPlayer_Video>();
        films.cgPlayer_timeline = view.AddComponent<TutorialCGPlayer_Timeline>();
        films.cGPlayer_EasyMovie = view.AddComponent<TutorialCGPlayer_EasyMovie>();
        films._rawImage = view.AddChild("RawImage").AddComponent<RawImage>();
        view.SetActive(true);

        string name = kind == ETutorialCGType.Timeline ? "GuideVideo_03" : Name;
        GameTask loaded = films.PreloadCGByName([name]);
        Assert.True(FrameLoop.RunUntil(() => loaded.IsDone, 500));
        return (films, name);
    }
}
