using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Pins that are there to be run over. They count while the player's car is on the field.</summary>
public sealed class SimpleBowlingField : SelfCarGameTrigger
{
    private const string Strike = "event:/Ui/Game_Common_bowling_All";

    /// <summary>Seconds for which the game goes on without the car: whoever drives on wants to see what falls behind him.</summary>
    private const float SecondsAfter = 4;

    private readonly HashSet<SimpleBowling> _downBall = [];
    private SimpleBowling[] _allBowling = [];
    private State _state;
    private int _broadcastCount;

    /// <summary>Game time at which the display goes; none while the car is on the field.</summary>
    private double? _endsAt;

    private enum State
    {
        None,
        Play,

        /// <summary>All are down, until they are set up again.</summary>
        Result,
    }

    /// <summary>What has the pins below it.</summary>
    public SceneObject? Pins { get; set; }

    public void ResetAllBowling()
    {
        foreach (SimpleBowling pin in _allBowling)
        {
            pin.ResetBowling();
        }

        _downBall.Clear();
    }

    protected override void OnStarted() => _allBowling = Pins?.GetComponentsInChildren<SimpleBowling>() ?? [];

    protected override void OnGameTriggerEnter(ICar car)
    {
        _endsAt = null;

        // Others may have been here before him.
        ResetAllBowling();
        Kernel.Event.Invoke(UIEventName.SetBowlingActive, true);
        ChangeState(State.Play);
    }

    protected override void OnGameTriggerExit(ICar car)
    {
        _endsAt = Clock.Time + SecondsAfter;
        if (!IsActiveAndEnabled)
        {
            End();
        }
    }

    protected override void OnFixedUpdate()
    {
        if (Clock.Time >= _endsAt)
        {
            End();
        }

        if (_state == State.Result && _downBall.Count == 0)
        {
            ChangeState(State.Play);
        }

        if (_state != State.Play)
        {
            return;
        }

        foreach (SimpleBowling pin in _allBowling)
        {
            if (pin.IsDown() && _downBall.Add(pin))
            {
                Kernel.Event.Invoke(UIEventName.SetBowlingIsDown, pin.Index, true);
            }
        }

        if (_downBall.Count >= _allBowling.Length)
        {
            ChangeState(State.Result);
        }
    }

    private void End()
    {
        _endsAt = null;
        Kernel.Event.Invoke(UIEventName.SetBowlingActive, false);
        ChangeState(State.None);
    }

    private void ChangeState(State state)
    {
        _state = state;
        if (state == State.None)
        {
            ResetAllBowling();
        }
        else if (state == State.Result)
        {
            Engine.Sound.Sounds.Play(Strike);
            Kernel.Event.Invoke(UIEventName.ShowEffectTips, Texts.Of("SimpleBowlingField.cs_1"));
            WorldChat.TellRound("SimpleBowlingField.cs_2", ++_broadcastCount);
        }
    }
}
