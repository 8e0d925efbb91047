using Tovan.CoreDefines.Enums;
using Tovan.CoreDefines.Interfaces;
using Tovan.StateSync;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One state of a match: which screens are open, what is heard, and what happens when it begins.</summary>
public abstract class BaseState : FSMState
{
    protected const string ExploreMusic = "event:/BGM/explore_bgm";

    protected GameBaseController _controller = null!;

    private CancellationTokenSource? _stay;

    protected DataManager data => _controller.DataManager;

    protected PlayManager play => _controller.PlayManager;

    protected MatchScreens Screens { get; private set; } = null!;

    /// <summary>Ends when the match goes on to another state, or is left.</summary>
    protected CancellationToken StayToken => _stay?.Token ?? new CancellationToken(canceled: true);

    protected static IAudioManager? Audio => Kernel.Inst.GetModule<IAudioManager>();

    public virtual void Init(GameBaseController controller)
    {
        _controller = controller;
        Screens = new MatchScreens(controller);
    }

    public override void DoStateEnter(int lastState, int curState, long endTimestamp)
    {
        base.DoStateEnter(lastState, curState, endTimestamp);
        _stay ??= new CancellationTokenSource();
    }

    /// <summary>A changed end time enters the state again: what has begun in it goes on.</summary>
    public override void DoStateExit()
    {
        if (data.currentGameState != data.lastGameState)
        {
            Leave();
        }
    }

    public override void DoStateDestroy() => Leave();

    protected static void PlayFromBeginning(string music) => Audio?.PlayBackGround(music, null, EEventCallbackType.ALL);

    protected static void PlayUnlessOn(string music)
    {
        if (Audio is { } audio && !audio.IsPlayingBGM(music))
        {
            PlayFromBeginning(music);
        }
    }

    private void Leave()
    {
        _stay?.Cancel();
        _stay = null;
    }
}
