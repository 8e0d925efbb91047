using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;

namespace Tovan.Engine.Tests;

public class AnimatorTests
{
    private readonly AnimationSheet _sheet = new()
    {
        Clips =
        [
            Clip("Idle", 1, new ClipTrack { Property = ClipProperty.Alpha, Curve = Curve.Parse("straight 0 0; 1 1") }),
            Clip("Open", 0.5f, new ClipTrack { Node = "Star", Property = ClipProperty.Scale, Curve = Curve.Parse("straight 0 0; 0.5 2") }),
            Clip("lv3", 0.5f, new ClipTrack { Property = ClipProperty.OffsetX, Curve = Curve.Parse("straight 0 0; 0.5 50") }),
        ],
    };

    private readonly SceneObject _panel;
    private readonly Transform _star;

    public AnimatorTests()
    {
        FrameLoop.Reset();
        _panel = new SceneObject("Panel", typeof(RectTransform));
        _star = _panel.AddChild("Star").Transform;
    }

    private float Alpha => _panel.GetComponent<CanvasGroup>()!.Alpha;

    [Fact]
    public void Switching_the_object_on_plays_the_first_clip_anew_but_the_own_switch_only_pauses()
    {
        Animator animator = Add(_sheet);
        Assert.Equal((0, 1), (Alpha, animator.CurrentLength));
        Run(0.5);
        animator.Enabled = false;
        Run(0.2);
        animator.Enabled = true;
        Assert.Equal(0.5f, Alpha, 0.001f);
        _panel.SetActive(false);
        _panel.SetActive(true);
        Assert.Equal(0, Alpha);
        animator.Speed = 0;
        Run(2);
        Assert.Equal(0, Alpha);
        animator.Speed = 1;
        Run(1.1);
        Assert.Equal((1, false), (Alpha, animator.IsPlaying));
    }

    [Fact]
    public void Another_state_puts_back_what_the_last_one_moved()
    {
        Animator animator = Add(_sheet);
        Run(0.2);
        animator.SetBool("Open", true);
        Assert.Equal(("Open", 0.5f, 1), (animator.State, animator.CurrentLength, Alpha));
        Run(0.6);
        Assert.Equal(2, _star.LocalScale.X);
        animator.SetInt("lv", 3);
        Run(0.6);
        Assert.Equal((1, 50), (_star.LocalScale.X, _panel.Transform.LocalPosition.X));
        animator.SetBool("Open", false);
        Assert.Equal(("Idle", 0), (animator.State, _panel.Transform.LocalPosition.X));
    }

    [Theory]
    [InlineData(false)] // no clips at all
    [InlineData(true)] // clips, but none of this name
    public void A_missing_clip_ends_visible_and_the_flow_that_waits_for_it_goes_on(bool hasSheet)
    {
        Listener listener = _panel.AddComponent<Listener>();
        Animator animator = Add(hasSheet ? _sheet : null);
        Run(0.1);
        animator.SetTrigger("CalcScore");
        Run(0.04);
        Assert.Equal(["score over"], listener.Heard);
        Assert.Equal((0, false), (animator.CurrentLength, animator.IsPlaying));
        Assert.True(!hasSheet || Alpha == 1);
    }

    /// <summary>A screen that waits for its opening must not care whether the content has one.</summary>
    [Theory]
    [InlineData(false, 0.02)]
    [InlineData(true, 1)]
    public void Switching_on_ends_with_the_call_that_every_state_owes(bool hasSheet, double seconds)
    {
        Opening opening = _panel.AddComponent<Opening>();
        Add(hasSheet ? _sheet : null);
        Run(seconds - 0.02);
        Assert.Equal(0, opening.Ends);
        Run(0.1);
        Assert.Equal(1, opening.Ends);
    }

    [Fact]
    public void A_clip_calls_at_its_time_and_only_what_it_forgot_comes_at_its_end()
    {
        Listener listener = _panel.AddComponent<Listener>();
        AnimationClip clip = Clip("CalcScore", 0.5f);
        clip.Signals.Add(new ClipSignal { At = 0.2f, Call = nameof(Listener.CalcluteScoreOver) });
        Animator animator = Add(new AnimationSheet { Clips = [clip, Clip("CalcScoreQuietly", 0.5f)] });
        Run(0.16);
        Assert.Empty(listener.Heard);
        Run(0.6);
        Assert.Equal(["score over"], listener.Heard);
        animator.Play("CalcScoreQuietly");
        Run(0.4);
        Assert.Single(listener.Heard);
        Run(0.2);
        Assert.Equal(["score over", "score over"], listener.Heard);
    }

    [Fact]
    public void Clips_come_from_content_files()
    {
        using ContentFolder content = new(
            ("motion/Card.json", """
                { "type": "AnimationSheet", "clips": [ { "name": "Show", "next": "Rest",
                  "tracks": [ { "node": "Star", "property": "Turn", "curve": "0 0; 0.4 90" } ] }, { "name": "Rest", "length": 1 } ] }
                """),
            ("Card.xml", """<template name="Card"><Animator sheet="motion/Card" speed="2" /><object name="Star" /></template>"""));
        Animator animator = Assets.Load<Template>("Card")!.Instantiate().GetComponent<Animator>()!;
        Assert.Empty(content.Complaints);
        Assert.Equal(("Show", 0.4f), (animator.State, animator.CurrentLength));
        Run(0.24);
        Assert.Equal("Rest", animator.State);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_timeline_leads_its_subject_and_tells_its_end(bool holds)
    {
        Timeline timeline = _panel.AddComponent<Timeline>();
        int stops = 0;
        timeline.Stopped += _ => stops++;
        timeline.Subject = _star;
        timeline.HoldsLastFrame = holds;
        Transform anchor = new SceneObject("Anchor").Transform;
        anchor.Position = new Vector3(10, 0, 0);
        timeline.Keys = [new TimelineKey(), holds ? new TimelineKey { At = 1, Anchor = anchor } : new TimelineKey { At = 1, Place = anchor.Position }];
        timeline.Play();
        Run(0.5);
        Assert.Equal(5, _star.Position.X, 0.01f);
        Run(0.6);
        Assert.Equal((10, 1, holds ? 1 : 0), (_star.Position.X, stops, timeline.Time));
    }

    [Fact]
    public void A_copy_of_an_animated_object_is_laid_out_as_the_original_was()
    {
        AnimationClip slide = Clip("Slide", 1, new ClipTrack { Property = ClipProperty.OffsetX, Curve = Curve.Parse("straight 0 -500; 1 0") });
        Add(new AnimationSheet { Clips = [slide] }).Speed = 0;
        Assert.Equal(-500, _panel.Transform.LocalPosition.X);
        _panel.SetActive(false);
        SceneObject copy = SceneObject.Instantiate(_panel);
        copy.SetActive(true);
        copy.GetComponent<Animator>()!.Speed = 1;
        Run(1.1);
        Assert.Equal(0, copy.Transform.LocalPosition.X);
    }

    [Theory]
    [InlineData(0)] // a film that the content lacks
    [InlineData(0.5f)]
    public void A_film_tells_its_end_even_while_game_time_stands_still(float duration)
    {
        VideoPlayer player = _panel.AddComponent<VideoPlayer>();
        player.Clip = duration > 0 ? new VideoClip { Duration = duration } : null;
        int ends = 0;
        player.Ended += _ => ends++;
        Clock.TimeScale = 0;
        player.Play();
        Run(duration * 0.9);
        Assert.Equal(0, ends);
        Run(0.2);
        Assert.Equal((1, false), (ends, player.IsPlaying));
    }

    private static AnimationClip Clip(string name, float length, params ClipTrack[] tracks) => new() { Name = name, Length = length, Tracks = [.. tracks] };

    private static void Run(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds / 0.02); i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    private Animator Add(AnimationSheet? sheet)
    {
        _panel.SetActive(false);
        Animator animator = _panel.AddComponent<Animator>();
        animator.Sheet = sheet;
        _panel.SetActive(true);
        return animator;
    }

    public sealed class Opening : Component
    {
        public int Ends { get; private set; }

        [CalledByClip]
        public void OnOpened() => Ends++;
    }

    public sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        [CalledByClip("CalcScore")]
        public void CalcluteScoreOver() => Heard.Add("score over");
    }
}
