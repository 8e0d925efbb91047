using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Who just drives about learns that there is a map.</summary>
public sealed class WeakGuide03 : ScriptableWeakGuide, IUpdateWeakGuide
{
    /// <summary>Metres a second from which it counts as driving.</summary>
    private const float DrivingSpeed = 4;

    private double _nextAt;
    private float _timer;

    /// <summary>The fast mode has neither shops nor air drops.</summary>
    internal override bool IsTrue => !DataUtils.GameMode.IsSoloFast();

    protected override int BeatFrames => 12;

    protected override bool? TimeOutResult => null;

    protected override bool EndsWithRunning => true;

    public override void OnExecute()
    {
        _timer = 0;
        base.OnExecute();
    }

    /// <summary>Who has had it before his eyes for a while has read it.</summary>
    public void OnUpdate()
    {
        if (CarManager.Instance?.selfPlayerView?.Car() is { CurrentSpeed: > DrivingSpeed })
        {
            _timer += Clock.DeltaTime;
        }

        if (_timer > Config.CloseTime)
        {
            EndAction(true);
        }
    }

    protected override void Listen(ILifetime match)
    {
        _nextAt = 0;
        match.Listen<GamingMinimapUIOpen>(_ => OnMapOpen());
    }

    protected override void Look()
    {
        if (Clock.Time >= _nextAt)
        {
            // Not among the first things that a match shows.
            bool isFirst = _nextAt == 0;
            _nextAt = Clock.Time + Config.TriggerTime;
            if (!isFirst)
            {
                Execute();
            }
        }
    }

    /// <summary>Whoever finds it by himself need not be told any more.</summary>
    private void OnMapOpen()
    {
        LeftTimes = 0;
        EndAsDone();
    }

    protected override void Point(bool isOn) => Show(Display?.MinimapHighlight, isOn);
}
