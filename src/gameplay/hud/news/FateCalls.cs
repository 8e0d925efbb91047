using Tovan.Core;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Calls what a driver's match has come to where no race says it: lost in the storm, gone, or the only one left.</summary>
internal sealed class FateCalls : HudSection
{
    private readonly HudBanner _call;

    public FateCalls(MatchHud hud) : base(hud)
    {
        _call = new HudBanner(hud, hud.Parts.FateCall, VoiceKind.Call);
        this.Listen(GameplayEvent.SHOW_CIRCLE_OUT_BY_CIRCLE, (place, places) => Call("Hud.OutInStorm", place, places));
        this.Listen(GameplayEvent.SHOW_FATE, (fate, place, places) => Call(TermOf(fate), place, places));
    }

    private static string TermOf(Fate fate) => fate switch
    {
        Fate.MatchWon => "Hud.Victory",
        Fate.Left => "Hud.HasLeft",
        _ => "Hud.Out",
    };

    /// <param name="place">0 while his team drives on.</param>
    private void Call(string term, int place, int places)
    {
        Hud.Parts.FateWord.Value = Words.Of(term);
        string told = place > 0 ? Words.Of("GameHUDPanel.Notification.cs_1", place, places) : "";

        // Who watches has read his own end before.
        string other = DataUtils.CurPlayerData is { IsSelf: false } watched && watched.IsOut() ? watched.Nickname : "";
        Hud.Parts.FatePlace.Value = other.Length == 0 ? told : told.Length == 0 ? RichText.Escape(other) : Words.Of("GameTip.17", other, told);
        _call.WaitForAnimatorEnd().Forget();
    }
}
