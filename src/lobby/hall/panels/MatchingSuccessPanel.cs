using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A match is found, or somebody has started his own: five seconds to sit up straight. It stays until the way into the match begins.</summary>
public partial class MatchingSuccessPanel
{
    private const int SecondsToStart = 5;
    private const float CaptionSize = 106;
    private const float ArabicCaptionSize = 140;

    protected override void Start()
    {
        TxtSuccess.Size = UIUtils.IsCurLangArbic() ? ArabicCaptionSize : CaptionSize;
        TxtSuccess.Value = Texts.Of(RoomRules.IsInCustomRoom ? "MatchingSuccessPanel.Ready" : "MatchingSuccessPanel.Found");
        Count().Forget();
    }

    private async GameTask Count()
    {
        for (int left = SecondsToStart; left >= 0; left--)
        {
            TxtCount.Value = Texts.Of("MatchingSuccessPanel.cs_1", left);
            await GameTask.DelayReal(1, DestroyToken);
        }
    }
}
