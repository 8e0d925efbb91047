using Tovan.Core;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Calls what a driver's match has come to where no race says it: lost in the storm, gone, or the only one left.</summary>
internal sealed class FateCalls : HudSection
{
    private readonly HudBanner _call;

    public FateCalls(MatchHud hud) : base(hud)
    {
        _call = new HudBanner(hud, hud.Parts.FateCall, VoiceKind.Call);
        this.Listen(GameplayEvent.SHOW_CIRCLE_OUT_BY_CIRCLE, (place, places) => Call(Fate.OutInStorm, place, places));
        this.Listen(GameplayEvent.SHOW_FATE, Call);
    }

    private static string TermOf(Fate fate) => fate switch
    {
        Fate.MatchWon => "Hud.Victory",
        Fate.Left => "Hud.HasLeft",
        Fate.OutInStorm => "Hud.OutInStorm",
        _ => "Hud.Out",
    };

    /// <param name="place">0 while his team drives on.</param>
    private void Call(Fate fate, int place, int places)
    {
        Hud.Parts.FateWord.Value = Texts.Of(TermOf(fate));
        string told = place > 0 ? Texts.Of("GameHUDPanel.Notification.cs_1", place, places) : "";
        PlayerModelData? driver = DataUtils.CurPlayerData;
        Hud.Parts.FatePlace.Value = Whose(driver, told);

        // Whoever is back by the time it could be read has nothing to hear of it.
        Tell(_call.WaitForAnimatorEnd(isNews: () => fate == Fate.MatchWon || driver?.IsAlive() != true)).Forget();
    }
}
