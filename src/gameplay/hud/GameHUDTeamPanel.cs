using QaviFramework;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The display of teams.</summary>
public sealed partial class GameHUDTeamPanel : IQaviOpen<long>
{
    private MatchHud _hud = null!;

    /// <param name="endTimestamp">Server time in milliseconds at which the match's present state ends.</param>
    public GameTask<bool> OnOpen(long endTimestamp) => _hud.OnOpen(endTimestamp);

    protected override void Initialize()
    {
        _hud = new MatchHud(this, isTeam: true);
        _hud.Add(new Dashboard(_hud));
        _hud.Add(new KillCounter(_hud));
        _hud.Add(new PlayerCards(_hud));
        _hud.Add(new MatchCountDowns(_hud));
        _hud.Add(new StormNotices(_hud));
        _hud.Add(new GoldCounter(_hud));
        _hud.Add(new RaceBoard(_hud));
        _hud.Add(new SmallNotices(_hud));
        _hud.Add(new BroadcastFeed(_hud));
        _hud.Add(new VoiceButtons(_hud));
    }

    protected override void OnUpdate(float dt) => _hud.OnUpdate(dt);
}
