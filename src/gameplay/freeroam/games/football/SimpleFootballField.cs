using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A pitch with its balls. They roll while the player's car is on it.</summary>
public sealed class SimpleFootballField : SelfCarGameTrigger
{
    private const string Goal = "event:/Ui/Game_Common_Football_Goal";
    private const float SecondsOfRest = 20;

    // Squares of metres: moved within a step, and away from the spot.
    private const float Moved = 1e-6f;
    private const float Away = 0.25f;

    private readonly int[] _scores = new int[2];
    private State _state;
    private int _broadcastCount;

    private enum State
    {
        None,
        Playing,
    }

    /// <summary>What has the balls below it.</summary>
    public SceneObject? Balls { get; set; }

    [Transient]
    public SimpleFootball[] FootBalls { get; private set; } = [];

    public IReadOnlyList<int> Scores => _scores;

    /// <summary>Returns a ball to its spot.</summary>
    public void ResetBall(Body? ball)
    {
        foreach (SimpleFootball football in FootBalls)
        {
            if (football.Rigidbody == ball)
            {
                football.Reset();
            }
        }
    }

    /// <summary>A ball is in a goal. On his pitch that is the player's, whoever pushed it.</summary>
    public void OnScored(int index, Body? ball, SimpleFootballGoal goal)
    {
        if (_state != State.Playing || index < 0 || index >= _scores.Length || Array.Find(FootBalls, one => one.Rigidbody == ball) is not { } football)
        {
            return;
        }

        _scores[index]++;
        Kernel.Event.Invoke(new LocalPlayerFootballScored(football.Rigidbody.Position, goal, football.Ctrl));
        Engine.Sound.Sounds.Play(Goal);
        Kernel.Event.Invoke(UIEventName.ShowEffectTips, Texts.Of("SimpleFootballField.cs_1"));
        WorldChat.TellRound("SimpleFootballField.cs_2", ++_broadcastCount);
        football.Reset();
    }

    protected override void OnStarted() => FootBalls = [.. (Balls?.GetComponentsInChildren<FootballCtrl>() ?? []).Select(static ball => new SimpleFootball(ball))];

    protected override void OnGameTriggerEnter(ICar car) => ChangeState(State.Playing);

    protected override void OnGameTriggerExit(ICar car) => ChangeState(State.None);

    protected override void OnFixedUpdate()
    {
        if (_state != State.Playing)
        {
            return;
        }

        foreach (SimpleFootball ball in FootBalls)
        {
            Vector3 place = ball.Rigidbody.Position;
            bool isLost = Vector3.DistanceSquared(place, ball.LastBallPos) < Moved && Vector3.DistanceSquared(place, ball.OriginPosition) > Away;
            ball.ResetTimer = isLost ? ball.ResetTimer + Clock.FixedStep : 0;
            ball.LastBallPos = place;
            if (ball.ResetTimer >= SecondsOfRest)
            {
                ball.Reset();
            }
        }
    }

    private void ChangeState(State state)
    {
        if (_state == state)
        {
            return;
        }

        _state = state;
        Kernel.Event.Invoke(UIEventName.SetFootballActive, state == State.Playing);
        foreach (SimpleFootball ball in FootBalls)
        {
            ball.Reset();
            ball.SetEnablePhysics(state == State.Playing);
        }
    }
}
