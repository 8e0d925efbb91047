using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Switches the effects over the whole picture as the player's settings and his car ask, for the time of a match.</summary>
internal sealed class ScreenEffects : IMatchService
{
    private readonly Lifetime _match = new();

    public void OnStartGame(PlayManager match)
    {
        _match.Listen(EventName.UPDATE_POSTPROCESSING_RADIAL_BLUR, VisualEffect.RadialBlur.Update);

        // The car is gone, but there may be another one soon.
        _match.Listen(EventName.RemoveRadialBlur, static () => VisualEffect.RadialBlur.Update(0));
        GraphicsChoices.RadialBlur.Changed += ChooseBlur;
        GraphicsChoices.PoisonCircle.Changed += ChooseStorm;
        GraphicsChoices.TaaGhostingFix.Changed += ChooseGhostingFix;
    }

    public void OnGameExit(PlayManager match)
    {
        GraphicsChoices.RadialBlur.Changed -= ChooseBlur;
        GraphicsChoices.PoisonCircle.Changed -= ChooseStorm;
        GraphicsChoices.TaaGhostingFix.Changed -= ChooseGhostingFix;
        _match.End();
        VisualEffect.RadialBlur.Disable();
        VisualEffect.PoisonCircle.Disable();
        VisualEffect.PoisonCircle.ColorAdjust(false);
        TaaGhostingFixer.Disable();
    }

    private static void ChooseBlur(RadialBlur strength)
    {
        if (strength == RadialBlur.Disable)
        {
            VisualEffect.RadialBlur.Disable();
        }
        else
        {
            VisualEffect.RadialBlur.Enable((int)strength);
        }
    }

    private static void ChooseStorm(bool isOn)
    {
        if (!isOn)
        {
            VisualEffect.PoisonCircle.Disable();
        }
    }

    private static void ChooseGhostingFix(bool isOn)
    {
        if (isOn)
        {
            TaaGhostingFixer.Setup();
        }
        else
        {
            TaaGhostingFixer.Disable();
        }
    }
}
