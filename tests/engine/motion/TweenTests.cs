using System.Numerics;
using Tovan.Engine.Motion;
using Tovan.Tests;

namespace Tovan.Engine.Tests;

public class TweenTests
{
    private readonly Transform _node;

    public TweenTests()
    {
        FrameLoop.Reset();
        _node = new SceneObject("Box").Transform;
    }

    [Theory]
    [InlineData(Ease.QuadOut, 0.75f)]
    [InlineData(Ease.Linear, 0.5f)]
    [InlineData(Ease.CubicIn, 0.125f)]
    [InlineData(Ease.QuintIn, 0.03125f)]
    [InlineData(Ease.CircularIn, 0.13397f)]
    [InlineData(Ease.CircularOut, 0.86603f)]
    [InlineData(Ease.ElasticOut, 1.01563f)]
    public void Eases_share_out_the_way_and_all_arrive(Ease ease, float halfWay)
    {
        Tween tween = _node.TweenPosition(new Vector3(10, 0, 0), 1).With(ease);
        Run(0.5);
        Assert.Equal(halfWay * 10, _node.Position.X, 0.001f);
        Run(0.5);
        Assert.Equal(10, _node.Position.X);
        Assert.False(tween.IsPlaying);
    }

    [Fact]
    public void A_tween_waits_begins_where_its_target_stands_then_and_tells_its_end_once()
    {
        int steps = 0;
        int ends = 0;
        _node.TweenPosition(Vector3.Zero, 0.2f).After(0.5f).With(Ease.Linear).OnStep(() => steps++).OnEnd(() => ends++);
        Run(0.4);
        _node.Position = new Vector3(8, 0, 0);
        Run(0.2);
        Assert.Equal(4, _node.Position.X, 0.01f);
        Run(0.4);
        Assert.Equal((0, 1), (_node.Position.X, ends));
        Assert.InRange(steps, 10, 11);
    }

    [Fact]
    public void Killed_tweens_stop_where_they_are_and_their_waiters_go_on()
    {
        List<string> story = [];
        _node.TweenPosition(new Vector3(10, 0, 0), 1).With(Ease.Linear).OnEnd(() => story.Add("end"));
        Tween other = _node.TweenScale(3, 1).Tagged("intro");
        Wait(other).Forget();
        Run(0.5);
        Assert.Equal(1, Tween.KillAll("intro"));
        Assert.Equal(["waited: False"], story);
        Assert.Equal(1, Tween.KillAll(_node));
        Run(1);
        Assert.Equal(5, _node.Position.X, 0.001f);
        Assert.Equal(["waited: False"], story);

        async GameTask Wait(Tween tween) => story.Add("waited: " + await tween);
    }

    [Fact]
    public void A_destroyed_target_or_a_failing_step_ends_the_tween()
    {
        using ContentFolder log = new();
        Transform node = new SceneObject("Gone").Transform;
        bool ended = false;
        Tween dropped = node.TweenPosition(Vector3.One, 1).OnEnd(() => ended = true);
        Run(0.1);
        EngineObject.DestroyNow(node.SceneObject);
        Run(0.1);
        Assert.Equal((false, false), (dropped.IsPlaying, ended));
        Assert.Empty(log.Complaints);

        Tween failing = Tween.Number(0, 1, 1, static _ => throw new InvalidOperationException("broken step"));
        Run(0.1);
        Assert.False(failing.IsPlaying);
        Assert.Single(log.Complaints);
    }

    [Fact]
    public void Stopped_game_time_holds_all_but_unscaled_tweens()
    {
        Clock.TimeScale = 0;
        _node.TweenPosition(Vector3.UnitX, 0.2f);
        _node.TweenScale(2, 0.2f).Unscaled();
        Run(0.4);
        Assert.Equal((0, 2), (_node.Position.X, _node.LocalScale.X));
    }

    [Fact]
    public void A_path_is_followed_at_an_even_pace_and_tells_each_point()
    {
        List<int> reached = [];
        _node.TweenPath([new(0, 0, 10), new(30, 0, 10)], 4, reached.Add).With(Ease.Linear);
        Run(2);
        Assert.True(Vector3.Distance(new Vector3(10, 0, 10), _node.Position) < 0.01f);
        Assert.Equal([1], reached);
        Run(2.02);
        Assert.Equal(new Vector3(30, 0, 10), _node.Position);
        Assert.Equal([1, 2], reached);
    }

    [Fact]
    public void A_shaken_node_comes_to_rest_where_it_was_moved_meanwhile()
    {
        _node.TweenShake(0.5f, new Vector3(1, 1, 0));
        float most = 0;
        for (int i = 0; i < 30; i++)
        {
            _node.LocalPosition += Vector3.UnitZ;
            Run(0.02);
            most = Math.Max(most, _node.LocalPosition.Y);
        }

        Assert.InRange(most, 0.1f, 1);
        Assert.True(Vector3.Distance(new Vector3(0, 0, 30), _node.LocalPosition) < 1e-4f);
    }

    [Fact]
    public void A_sequence_plays_one_after_the_other_beside_what_is_inserted()
    {
        List<string> story = [];
        Sequence sequence = new(_node);
        sequence.Append(_node.TweenScale(1.3f, 0.4f).OnEnd(() => story.Add("grown")))
            .Append(_node.TweenScale(1, 0.2f).OnEnd(() => story.Add("shrunk")))
            .Insert(0.1f, _node.TweenPosition(Vector3.UnitX, 0.1f).OnEnd(() => story.Add("moved")))
            .OnEnd(() => story.Add("over"));
        Run(0.08);
        Assert.Equal(0, _node.Position.X);
        Run(0.14);
        Assert.Equal(["moved"], story);
        Run(0.4);
        Assert.Equal(["moved", "grown", "shrunk", "over"], story);
        Assert.Equal(1, _node.LocalScale.X);
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        for (int i = 0; i < 50; i++)
        {
            _node.TweenPosition(Vector3.One, 100);
            _node.TweenRotation(Quaternion.CreateFromYawPitchRoll(1, 0, 0), 100);
            Tween.Whole(static () => 0, static _ => { }, 9, 100);
        }

        // What earlier tests left is let go of in a frame, which may not be one of those that count.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Run(1);
        Assert.Equal(0, Allocations.Of(static () => Run(1)));
    }

    private static void Run(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds / 0.02); i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }
}
