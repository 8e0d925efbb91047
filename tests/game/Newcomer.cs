using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.NewbieGuide.Tests;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tests;

/// <summary>Has never played before, and has only a keyboard: presses Enter at what he is asked, drives as he is taught, and then plays his first match.</summary>
internal sealed class Newcomer : Person
{
    // Seconds: from one press to the next, and until a step has shown that it lasts.
    private const double PressEvery = 2;
    private const double PressLasts = 0.1;
    private const double StepLasts = 0.3;

    private const string Result = "TutorialResultPanel";

    private static readonly string[] s_screens =
        [PanelName.LoginCharacterCreationPanel, PanelName.HallPanel, PanelName.TutorialRewardPanel, PanelName.CommonRewardsShowPanel, Result];

    private readonly Pupil _pupil = new();
    private double _pressedAt;
    private double _now;
    private double _stepAt = double.MaxValue;
    private int _step;
    private bool _isPressing;

    public Newcomer() => Kernel.Event.AddListener<int>(EventName.GUIDE_BEHAVIOR_COMPLETE, row => (_step, _stepAt) = (row + 1, _now));

    /// <summary>When he was first in the valley, and when he left it.</summary>
    public (double From, double To) Lessons { get; private set; }

    public override void Play(double seconds)
    {
        _now = seconds;
        bool isInValley = TutorialGameManager.SingletonNullable is not null;
        if (isInValley)
        {
            Lessons = (Lessons.From == 0 ? seconds : Lessons.From, seconds);
        }

        if (seconds - _stepAt > StepLasts)
        {
            _stepAt = double.MaxValue;
            Tell($"lesson-{_step:00}", seconds);
        }

        if (PlayManager.Ins is not null)
        {
            Release();
            base.Play(seconds);
            return;
        }

        _pupil.Step();
        foreach (string screen in s_screens)
        {
            if (WholeGame.IsOpen(screen))
            {
                Tell(screen, seconds);
            }
        }

        if (!isInValley || WholeGame.IsOpen(Result))
        {
            PressEnter(seconds);
        }
    }

    private void PressEnter(double seconds)
    {
        if (_isPressing && seconds - _pressedAt > PressLasts)
        {
            Release();
        }
        else if (seconds - _pressedAt > PressEvery)
        {
            (_pressedAt, _isPressing) = (seconds, true);
            Input.Feed.Press(Key.Enter);
        }
    }

    private void Release()
    {
        if (_isPressing)
        {
            _isPressing = false;
            Input.Feed.Release(Key.Enter);
        }
    }
}
