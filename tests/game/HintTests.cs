using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial.Weak;

namespace Tovan.Vantorra.Tests;

/// <summary>What those are told in their matches who have not won yet.</summary>
public sealed class HintTests(ITestOutputHelper output) : FreshWorld
{
    /// <summary>Of the window: where the road is, between the words at the top and the car.</summary>
    private static readonly Rect s_road = new(0.36f, 0.3f, 0.28f, 0.34f);

    [Fact]
    public void Hints_come_one_at_a_time_beside_the_road_and_not_all_at_once()
    {
        using WholeGame game = new();
        Reader person = new() { Leaves = false };
        using Pictures? pictures = Pictures.Take(person, () => game.Seconds);
        try
        {
            MatchTests.RunUntil(game, person, pictures, () => person.HasSeen(nameof(GameState.Over)) || person.HasSeen("GameResultPanel"), 700, "the end of a match");
        }
        finally
        {
            output.WriteLine(string.Join('\n', person.Moments.Select(static m => $"{m.Seconds,7:0.0} {m.Name}")));
            output.WriteLine(string.Join('\n', person.Hints.Select(static hint => $"{hint.From,6:0.0} to {hint.To,6:0.0} {hint.Name}: {hint.Box.X:0.00} to {hint.Box.XMax:0.00} across, {hint.Box.Y:0.00} to {hint.Box.YMax:0.00} up")));
        }

        Assert.NotEmpty(person.Hints);
        Assert.DoesNotContain(person.Hints, static hint => hint.Box.Overlaps(s_road));
        Assert.All(person.Hints.Zip(person.Hints.Skip(1)), static pair => Assert.True(pair.Second.From >= pair.First.To));
    }

    /// <summary>Notes every hint that he is given.</summary>
    private sealed class Reader : Person
    {
        private string? _shown;

        public List<(string Name, double From, double To, Rect Box)> Hints { get; } = [];

        public override void Play(double seconds)
        {
            base.Play(seconds);
            RectTransform? box = PanelMgr.Inst.GetPanel<WeakGuidePanel>()?.OwnerRectTransform.FindDeep("TipTextBg") as RectTransform;
            string? name = box is { SceneObject.ActiveInHierarchy: true } ? WeakGuideManager.SingletonNullable?.CurrentGuide?.GetType().Name : null;
            if (name is null)
            {
                _shown = null;
                return;
            }

            if (name != _shown)
            {
                _shown = name;
                Tell(name, seconds, isNew: true);
                Hints.Add((name, seconds, seconds, default));
            }

            RectTransform screen = PanelMgr.Inst.UILayerRoot;
            Rect place = screen.BoundsOf(box!);
            Rect whole = screen.Rect;
            Hints[^1] = (name, Hints[^1].From, seconds, new Rect((place.X - whole.X) / whole.Width, (place.Y - whole.Y) / whole.Height, place.Width / whole.Width, place.Height / whole.Height));
        }
    }
}
