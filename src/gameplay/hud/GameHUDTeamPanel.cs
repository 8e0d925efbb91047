using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The display of teams.</summary>
public sealed partial class GameHUDTeamPanel : IQaviOpen<long>, IMatchHudParts
{
    private MatchHud _hud = null!;

    /// <param name="endTimestamp">Server time in milliseconds at which the match's present state ends.</param>
    public GameTask<bool> OnOpen(long endTimestamp) => _hud.OnOpen(endTimestamp);

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<long>());

    protected override void Initialize()
    {
        _hud = MatchHud.Create(this, isTeam: true);
        _hud.Add(new TeamResults(_hud, this, _hud.Add(new TeamDuels(_hud, this)), _hud.Reward));
        _hud.Add(new TeamNotices(_hud));
        _hud.Add(new QuickMessages(_hud, this));
    }

    protected override void OnUpdate(float dt) => _hud.OnUpdate(dt);
}
