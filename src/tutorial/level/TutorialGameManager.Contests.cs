using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.Car;

namespace Vantorra.Logic.Tutorial;

/// <content>Duel and storm.</content>
public sealed partial class TutorialGameManager
{
    private readonly SoloPkController _soloPkController = new();
    private readonly HashSet<ICarPlayer> _beaten = [];
    private PoisonController? _poisonController;
    private TutorialMinimapItemCtrl? _pkDestMinimapItemCtrl;

    /// <summary>A duel is on.</summary>
    public bool IsPking => _soloPkController.IsPlaying;

    public PkData PK_Data => _soloPkController.PkData;

    /// <summary>Rivals whom the player has beaten; who goes on after several tries may have beaten none.</summary>
    public int BeatenCount => _beaten.Count;

    public bool IsPoisoning => OwnPoisonController.IsPlaying;

    public PoisonController OwnPoisonController => _poisonController ??= GetComponent<PoisonController>()!;

    /// <summary>The mark of the duel's goal.</summary>
    public MinimapItem? PkDestMinimapItem => PkDest.OrNone()?.MinimapItem;

    private TutorialMinimapItemCtrl? PkDest => _pkDestMinimapItemCtrl ??= SceneObject.GetComponentInChildren<TutorialMinimapItemCtrl>(includeInactive: true);

    /// <summary>Does nothing while a duel is on.</summary>
    public void StartPk(ICarPlayer other, TutorialFinishingLine finishingLine, float timeoutS)
    {
        if (!IsPking)
        {
            if (PkDest is { } mark && mark)
            {
                mark.Transform.Position = finishingLine.Transform.Position;
            }

            _soloPkController.Play(Player, other, finishingLine, timeoutS);
        }
    }

    public void StopPk() => _soloPkController.Stop();

    public void EnablePoison(Vector3 center, Vector3 targetCenter, float radius, float targetRadius, float duration, float damage) =>
        OwnPoisonController.Enable([Player], center, targetCenter, radius, targetRadius, duration, damage);

    public void DisablePoison() => OwnPoisonController.Disable();

    /// <summary>The player challenges the rival of the last lesson.</summary>
    public void OnBtnPk() => SceneObject.FindComponent<TutorialStep12Controller>(includeInactive: true)?.StartPk();

    private void OnPlayerExitPk(TutorialPlayerExitPk duel)
    {
        if (duel.playerWin)
        {
            _beaten.Add(duel.other);
        }
    }

    private void StepContests(float seconds)
    {
        OwnPoisonController.Tick(seconds);
        _soloPkController.Tick(seconds);
        if (PkDest is { } mark && mark && mark.SceneObject.ActiveSelf != IsPking)
        {
            mark.SceneObject.SetActive(IsPking);
        }
    }
}
