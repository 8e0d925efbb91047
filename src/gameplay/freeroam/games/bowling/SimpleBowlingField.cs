using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Pins that are there to be run over. They count while the player's car is on the field.</summary>
public sealed class SimpleBowlingField : SelfCarGameTrigger
{
    private const string Strike = "event:/Ui/Game_Common_bowling_All";

    private readonly HashSet<SimpleBowling> _downBall = [];
    private SimpleBowling[] _allBowling = [];
    private State _state;
    private int _broadcastCount;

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
        // Others may have been here before him.
        ResetAllBowling();
        Kernel.Event.Invoke(UIEventName.SetBowlingActive, true);
        ChangeState(State.Play);
    }

    protected override void OnGameTriggerExit(ICar car)
    {
        Kernel.Event.Invoke(UIEventName.SetBowlingActive, false);
        ChangeState(State.None);
    }

    protected override void OnFixedUpdate()
    {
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
            Kernel.Event.Invoke(UIEventName.ShowEffectTips, Words.Of("SimpleBowlingField.cs_1"));
            WorldChat.TellRound("SimpleBowlingField.cs_2", ++_broadcastCount);
        }
    }
}
