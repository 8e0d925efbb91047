using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Sound;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Three, two, one: the lights before a race. They go out by themselves.</summary>
public sealed partial class GameCountDownPanel
{
    public const int SecondsUntilGo = 3;
    public const string GoSound = "event:/Ui/Game_Common_Go";

    protected override void Initialize() => Voices.Add(Go, VoiceKind.Call);

    protected override GameTask<bool> OnOpen()
    {
        Count().Forget();
        return GameTask.FromResult(true);
    }

    /// <summary>Its layer lies over all sheets. Whoever has one open hears the lights.</summary>
    protected override void OnUpdate(float seconds) => OwnerRectTransform.IsCovered = HiddenOtherPanel.Hides(EPanelLayer.Panel);

    private async GameTask Count()
    {
        double start = Clock.FrameTime;
        for (int second = 0; second <= SecondsUntilGo; second++)
        {
            Sounds.Play(second < SecondsUntilGo ? "event:/Ui/Game_Common_Light" : GoSound);

            // Each with its picture: what single waits take too long would add up.
            await GameTask.Delay(start + second + 1 - Clock.FrameTime, DestroyToken);
        }

        Close();
    }
}
