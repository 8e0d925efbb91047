using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The display of those who drive for themselves.</summary>
public sealed partial class GameHUDPanel : IQaviOpen<long>, IMatchHudParts
{
    private MatchHud _hud = null!;

    /// <param name="endTimestamp">Server time in milliseconds at which the match's present state ends.</param>
    public GameTask<bool> OnOpen(long endTimestamp) => _hud.OnOpen(endTimestamp);

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<long>());

    protected override void Initialize()
    {
        _hud = MatchHud.Create(this, isTeam: false);
        DuelBanners duels = _hud.Add(new DuelBanners(_hud, this, _hud.Reward));
        _hud.Add(new FinalRace(_hud, this, duels));
        UIQuickMessageBox.SetActive(false);
        if (!MatchHud.IsFreeRoam)
        {
            UIAssessment.EnableAssessment();
        }
    }

    protected override void OnUpdate(float dt) => _hud.OnUpdate(dt);
}
