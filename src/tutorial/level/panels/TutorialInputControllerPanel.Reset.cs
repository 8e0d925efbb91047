using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.NewbieGuide;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tutorial;

/// <content>The way back for those who are stuck: offered once they have driven a little, and pointed out when they need it.</content>
public sealed partial class TutorialInputControllerPanel
{
    private readonly ResetWatch _resetWatch = new();
    private Animator resetAnimator = null!;

    private SceneObject ResetGroup => BtnReset.Transform.Parent!.SceneObject;

    private void InitReset()
    {
        BtnReset.Clicked.Add(OnReset);
        resetAnimator = BtnReset.GetComponent<Animator>()!;
        this.Listen(EventName.GUIDE_CLEAR_RESET_BTN_DATA, OnClearResetBtnData);
        OnClearResetBtnData();
    }

    private void UpdateBtnReset(TutorialGameManager level)
    {
        if (level.IsResetting || level.Player.Car.RB.IsKinematic)
        {
            OnClearResetBtnData();
            return;
        }

        _resetWatch.Step(level.Player.Car, level.Player.Rewind, inputData.accelerationOn || inputData.brakeReverseOn, Clock.DeltaTime);
        if (_resetWatch.IsNeeded && !ResetGroup.ActiveSelf)
        {
            // Its lesson comes later, but he needs it now.
            ResetGroup.SetActive(true);
        }

        ShowReset();
    }

    private void ShowReset()
    {
        ResetFill.FillAmount = 1 - _resetWatch.Charge;
        BtnReset.IsInteractable = _resetWatch.IsReady;
        Show(BtnReset, _resetWatch.IsReady);
        Show(ResetHint, _resetWatch.IsNeeded);
        resetAnimator.SetBool("Active", _resetWatch.IsNeeded);
    }

    private void OnClearResetBtnData()
    {
        _resetWatch.Clear();
        ShowReset();
    }

    private void OnReset()
    {
        bool byTip = _resetWatch.IsNeeded;
        OnClearResetBtnData();
        Level?.RewindCarToPreviousState();
        Guide?.TrackResetCar("主动重置", NewbieGuideManager.PlaceOfCar(), byTip ? 1 : 0);
    }
}
