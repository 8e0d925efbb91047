/*
 * Offers two cars and points the player at the card in Choice. Execute starts Offer, which listens
 * for messages, hands both car numbers to the level, waits for the card, then stops time and masks
 * it. A click on the card runs Release, which clears the screen and resumes time; the step
 * finishes later, when the message ChangedCar arrives. Undo and OnDestroy also go through Release.
 */
using System.Numerics;
using cfg;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>After his first duel the player chooses a car, and is shown which one.</summary>
public sealed class GBShowCarReward(GuideBehaviorInfo row) : GuideBehavior(row)
{
    private const string Choice = "TutorialHUDPanel:TeamPkReward:RewardItem1:Button";

    /// <summary>The cards lie where lines stand otherwise.</summary>
    private static readonly Vector2 s_aboveCards = new(0, 250);

    private readonly int carID1 = (int)Number(row.Args1);
    /// <summary>
    /// Also the car that Skip gives, without animation.
    /// </summary>
    private readonly int carID2 = (int)Number(row.Args2);

    private Button? _btn;

    internal override float PatienceSeconds => 45;

    public override void Execute()
    {
        base.Execute();
        Offer(Ended).Forget();
    }

    public override void Undo()
    {
        base.Undo();
        Release();
    }

    public override GameTask Skip()
    {
        Level?.Player.SwitchCar(carID2, anim: false);
        return GameTask.Completed;
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        Release();
    }

    protected override void ShowSubtitle(string text) => 
        Kernel.Event.Invoke(UIEventName.UI_SHOW_GUIDE_SUBTITLE_PLACED, text, PatienceSeconds, LastWordSeconds, s_aboveCards);

    private async GameTask Offer(CancellationToken ended)
    {
        // Listening begins before the offer is made, so that no change of car that follows it is
        // missed.
        Run.Listen<TutorialMessage>(OnMessage);
        Level?.AttainReward(carID1, carID2);
        await GameTask.NextFrame(ended);
        // The card may not be there yet. The wait lasts until its path can be resolved, and the
        // lookup after it relies on that.
        await GameTask.Until(static () => FindUIBySpecialPath(Choice) is not null, ended);
        RectTransform place = FindUIBySpecialPath(Choice)!;
        _btn = place.GetComponent<Button>();
        _btn?.Clicked.Add(Release);
        Level?.StopGameTime();
        await GuideTip.ShowGuideMask(place, null).Until(ended);
        await GuideTip.ShowClickTipByGuideMaskCenter(default, showCircle: false, isClick: true).Until(ended);
    }

    /// <summary>He has chosen; the step ends when the car is there.</summary>
    private void Release()
    {
        // Set only while the card is being shown. It is cleared first, so the second call, from
        // OnMessage after a click, does nothing.
        if (_btn is { } button)
        {
            _btn = null;
            button.Clicked.Remove(Release);
            // The button is tested by its own truth value and not for null; when that is false,
            // Rect is not read and null is passed.
            GuideTip.HideGuideMask(button ? button.Rect : null);
            GuideTip.ForceHideGuideMask();
            GuideTip.HideClickTip();
            Level?.ResumeGameTime();
            GuideTip.ShowSubtitle("");
        }
    }

    private void OnMessage(TutorialMessage message)
    {
        if (message.msg == "ChangedCar")
        {
            // Needed before Finish: if the car changed without a click on this button, time is
            // still stopped.
            Release();
            Finish();
        }
    }
}
