using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A track against the clock. Its points start and end the lap.</summary>
public sealed class RacewayField : SelfCarGameTrigger
{
    /// <summary>Others are told with it, and the time.</summary>
    public const string BestLap = "RacewayField.cs_5";

    private const string Finish = "event:/Ui/Game_Common_Circle_Finish";

    /// <summary>How long a word about the lap stands in the sky.</summary>
    private const double SecondsToRead = 2.9;

    /// <summary>Seconds of a lap that everybody should hear of.</summary>
    private const float BroadcastLimit = 80;

    private State _state;
    private double _startTime;
    private double _praisedUntil;
    private float _lastEndTime;
    private float _bestEndTime;
    private float _curTime;

    private enum State
    {
        None,
        Play,

        /// <summary>Until the next physics step: a line has several ends.</summary>
        Result,
    }

    /// <summary>All of them belong to a lap.</summary>
    public RacewayCheckPoint[] CheckPoints { get; set; } = [];

    /// <returns>Whether a lap has begun.</returns>
    public bool StartPlay()
    {
        if (_state != State.None)
        {
            return false;
        }

        _state = State.Play;
        _startTime = Clock.Time;
        ResetCheckPoints();
        if (Clock.Time >= _praisedUntil)
        {
            // Who drives on through the start right behind the finish reads how he was; his clock shows that it runs again.
            Kernel.Event.Invoke(UIEventName.ShowEffectTips, Texts.Of("RacewayField.cs_2"));
        }

        return true;
    }

    /// <returns>Whether a whole lap has ended.</returns>
    public bool EndPlay()
    {
        if (_state != State.Play)
        {
            return false;
        }

        _state = State.Result;
        if (!Array.TrueForAll(CheckPoints, static point => point.IsChecked))
        {
            _curTime = 0;
            UpdateCurrentRecord();
            return false;
        }

        _lastEndTime = (float)(Clock.Time - _startTime);
        Engine.Sound.Sounds.Play(Finish);
        bool isBest = _bestEndTime == 0 || _lastEndTime < _bestEndTime;
        _praisedUntil = Clock.Time + SecondsToRead;
        Kernel.Event.Invoke(UIEventName.ShowEffectTips, Texts.Of(isBest ? "RacewayField.cs_3" : "RacewayField.cs_4"));
        if (isBest)
        {
            _bestEndTime = _lastEndTime;
            if (_bestEndTime <= BroadcastLimit)
            {
                WorldChat.Tell(BestLap, GameTimes.Write(_bestEndTime));
            }
        }

        UpdateRecord();
        return true;
    }

    /// <summary>For a line that is start and finish.</summary>
    public void CirclePlay()
    {
        EndPlay();
        StartPlay();
    }

    public void ShowUI()
    {
        Kernel.Event.Invoke(UIEventName.SetRacewayRecordEnable, true);
        UpdateRecord();
        UpdateCurrentRecord();
    }

    protected override void OnFrame()
    {
        if (_state == State.Play)
        {
            _curTime = (float)(Clock.Time - _startTime);
            UpdateCurrentRecord();
        }
    }

    protected override void OnFixedUpdate()
    {
        if (_state == State.Result)
        {
            _state = State.None;
        }
    }

    protected override void OnGameTriggerEnter(ICar car) => Stop();

    protected override void OnGameTriggerExit(ICar car)
    {
        Kernel.Event.Invoke(UIEventName.SetRacewayRecordEnable, false);
        Stop();
    }

    private void Stop()
    {
        _state = State.None;
        _curTime = 0;
    }

    private void ResetCheckPoints()
    {
        foreach (RacewayCheckPoint point in CheckPoints)
        {
            point.ResetCheck();
        }
    }

    private void UpdateRecord() => Kernel.Event.Invoke(UIEventName.UpdateRacewayRecord, GameTimes.Write(_bestEndTime), GameTimes.Write(_lastEndTime));

    private void UpdateCurrentRecord() => Kernel.Event.Invoke(UIEventName.UpdateCurrentRecord, GameTimes.Write(_curTime));
}
