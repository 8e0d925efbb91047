/*
 * Guides a player who has finished the lessons to the match button with a pointing hand and a
 * voice, and then reports back to the hall. Show checks whether the guidance is due, starts the
 * voice beside it and waits for EnforceClickBtn. That method waits for the button, points at it
 * and ends on a press, an invitation, leaving the hall, the loss of the button or the time limit.
 */
using System.Numerics;
using QaviFramework;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>After the first lessons: shows the button that starts a match, until it is pressed. Whom somebody invites has a better way into one.</summary>
public sealed class EnforceMatchPopEvent : HallPopEvent
{
    private const string MatchButton = $"{nameof(HallPanel)}:{nameof(HallPanel.BtnMatch)}";
    private const string Voice = "NewbieGuide.Voice_22";

    /// <summary>Who does not press it by then wants something else.</summary>
    private const double LongestWaitSeconds = 30;

    private static readonly Vector2 s_handOffset = new(-149, -50);

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static bool IsInHall => Lobby.GetCurrentState() is HallModule;

    private static bool IsInvited => PanelMgr.Inst.GetPanel<InvitationForGamePanel>() is { IsAsking: true };

    protected override void OnExcute() => Show().Forget();

    private async GameTask Show()
    {
        bool isGuided = false;
        try
        {
            // One hand at a time: whoever has just got a car is shown where he can drive it.
            if (Kernel.Inst.GetModule<INewbieGuideManager>() is { IsCompletedGuide: true, CompleteEnforceMatch: false } guide && !Lobby.GetModule<HallModule>()!.HasCarToRoamWith)
            {
                isGuided = true;
                // The voice is not awaited, so it does not hold up the hand; it waits for the main
                // scene on its own.
                PlayVoice().Forget();
                await EnforceClickBtn(guide);
            }
        }
        finally
        {
            // Standing in finally, this frees the hall's queue even when the guidance throws. The
            // next event may follow only if nothing was shown here; after guidance it may not,
            // even if the button was never pressed.
            Complete(!isGuided);
        }
    }

    private static async GameTask EnforceClickBtn(INewbieGuideManager guide)
    {
        guide.StartNewStep(160);
        guide.CompleteCurStep(1);
        // Step 160 is completed as soon as it starts, but 161 stays open until OnClicked, so
        // giving up leaves it uncompleted.
        guide.StartNewStep(161);
        Transform? found = null;
        // The search for the button is held back while an invitation is asking. Leaving the hall
        // ends the wait with found still null, and the method returns below.
        await GameTask.Until(() => !IsInHall || (!IsInvited && (found = UIUtils.FindUIBySpecialPath(MatchButton)) is not null));
        if (found?.GetComponent<Button>() is not { } button)
        {
            return;
        }

        bool isPressed = false;
        button.Clicked.Add(OnClicked);
        try
        {
            await guide.ShowEnforceClick(button.Rect, default, s_handOffset, showCircle: true);
            // The time starts once ShowEnforceClick has returned, and it ignores time scaling.
            // Begun at 100, the wait ends just after 130.
            double end = Clock.UnscaledTime + LongestWaitSeconds;
            await GameTask.Until(() => isPressed || IsInvited || !IsInHall || button.IsDestroyed || Clock.UnscaledTime > end);
        }
        finally
        {
            guide.HideEnforceClick();
            // Without this, a later press of the button would still complete a guide step.
            button.Clicked.Remove(OnClicked);
        }

        void OnClicked()
        {
            // A second press before the handler is removed must not complete another step or send
            // the event twice.
            if (!isPressed)
            {
                isPressed = true;
                guide.CompleteCurStep(1);
                Kernel.Event.Invoke(EventName.GUIDE_ENFORCE_CLICKED_MATCH);
            }
        }
    }

    private static async GameTask PlayVoice()
    {
        await GameTask.Until(static () => !IsInHall || Lobby.IsMainSceneActive());
        // The wait above also ends when the player leaves the hall, so that has to be asked again
        // before anything is played.
        if (IsInHall && SceneObject.FindWithTag("MainCamera") is { } ears)
        {
            Kernel.Inst.GetModule<IAudioManager>()?.PlayGuideVoice(Texts.Of(Voice), ears);
        }
    }
}
