/*
 * Runs one duel at a time between the player and a rival. Play stores both cars, the line and the
 * clock and shows the line; Tick then counts down, follows both cars and compares their distances
 * to the line. A verdict goes through Decide and an abort through Stop, and both meet in End,
 * which clears the state and tells the two sides. The three nullable fields are filled while
 * IsPlaying is true, and Tick and End rely on that.
 */
using System.Numerics;
using Tovan.Engine.Maths;

namespace Vantorra.Logic.Tutorial;

/// <summary>A duel to a finishing line: whoever is there first has won, and when time is up the rival has.</summary>
public sealed class SoloPkController : IStageController
{
    private TutorialPlayer? _p1;
    private ICarPlayer? _p2;
    private TutorialFinishingLine? _finishingLine;
    private PkData _pkDate;
    private float _timer;

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds.</summary>
    public float TimeoutS { get; private set; }

    public PkData PkData => _pkDate;

    /// <summary>Level.</summary>
    public static float CalculateDistance(Vector3 p1, Vector3 p2) => Vectors.Flat(p1 - p2).Length();

    public void Play(TutorialPlayer player, ICarPlayer other, TutorialFinishingLine finishingLine, float timeoutS)
    {
        TimeoutS = _timer = timeoutS;
        (_p1, _p2, _finishingLine) = (player, other, finishingLine);
        IsPlaying = true;
        finishingLine.SceneObject.SetActive(true);
        _pkDate = new PkData(
            Vectors.Flat((player.position + other.position) / 2), Vectors.Flat(finishingLine.Transform.Position), Vectors.Flat(player.position), Vectors.Flat(other.position));
        player.OnEnterPk(other, finishingLine);
        other.OnEnterPk(player, finishingLine);
        TutorialGameManager.Singleton.ShowGuideLine(finishingLine.Transform);
    }

    public void Tick(float dt)
    {
        if (!IsPlaying)
        {
            return;
        }

        _timer -= dt;
        Vector3 goal = _finishingLine!.Transform.Position;
        _p1!.SetDirectionArrowDestination(goal);
        (_pkDate.playerPos, _pkDate.aiPos) = (Vectors.Flat(_p1.position), Vectors.Flat(_p2!.position));
        // The clock, the arrow and the stored positions go on during a reset, but no verdict
        // falls. Time that runs out meanwhile counts in the first step after it.
        if (TutorialGameManager.Singleton.IsResetting)
        {
            return;
        }

        // Height is ignored, so a car above or below the line can still be on it. With a radius of
        // 5, distances of 3 and 4 let the player win, while 4 and 4 decide nothing until one car
        // is nearer.
        float own = CalculateDistance(_p1.position, goal);
        float others = CalculateDistance(_p2.position, goal);
        // Time is tested first: in a step that takes the clock below 0 the player loses even if he
        // reaches the line in it.
        if (_timer < 0)
        {
            Decide(isWon: false);
        }
        else if (own < others && own < _finishingLine.radius)
        {
            Decide(isWon: true);
        }
        else if (others < own && others < _finishingLine.radius)
        {
            Decide(isWon: false);
        }
    }

    /// <summary>Nobody wins.</summary>
    public void Stop()
    {
        if (IsPlaying)
        {
            End(canceled: true, isWon: false);
        }
    }

    private void Decide(bool isWon) => End(canceled: false, isWon);

    /// <summary>All is put away before anybody hears of it: who listens may begin the next duel at once, or stop this one once more.</summary>
    private void End(bool canceled, bool isWon)
    {
        (TutorialPlayer player, ICarPlayer other, TutorialFinishingLine line) = (_p1!, _p2!, _finishingLine!);
        IsPlaying = false;
        (_p1, _p2, _finishingLine) = (null, null, null);
        line.SceneObject.SetActive(false);
        TutorialGameManager.Singleton.HideGuideLine();
        player.SetDirectionArrowDestination(null);
        player.OnExitPk(other, canceled, isWon);
        // After an abort both sides are told that they have not won; otherwise the rival's result
        // is the reverse of the player's.
        other.OnExitPk(player, canceled, !canceled && !isWon);
    }
}
