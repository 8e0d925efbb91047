using System.Numerics;

namespace Vantorra.Logic.Tutorial;

/// <summary>The player and his rivals, alike for duels, storm and display.</summary>
public interface ICarPlayer
{
    Vector3 position { get; }

    string ownName { get; }

    int carId { get; }

    void OnEnterPk(ICarPlayer other, TutorialFinishingLine finishingLine);

    /// <param name="canceled">Nobody has won: it was stopped.</param>
    /// <param name="playerWin">The one who is told has won.</param>
    void OnExitPk(ICarPlayer other, bool canceled, bool playerWin);

    void OnFinalGame(TutorialFinishingLine finishingLine);

    void TakeDamage(float damage);
}
