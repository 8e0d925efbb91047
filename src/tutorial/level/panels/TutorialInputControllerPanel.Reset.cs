using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.NewbieGuide;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tutorial;

/// <content>The way back for those who are stuck: offered once they have driven a little, and pointed out when they need it.</content>
public sealed partial class TutorialInputControllerPanel
{
    private Animator resetAnimator = null!;
    private float resetFillElapsed;
    private float resetTipElapsed;
    private float resetTipElapsed2;
    private Vector3? sampledCarPos;

    /// <summary>The hint is there since the car was driven without getting on.</summary>
    private bool triggerDrivingDisabled;

    private SceneObject ResetGroup => BtnReset.Transform.Parent!.SceneObject;

    private bool IsPrompting => resetAnimator.GetBool("Active");

    private void InitReset()
    {
        BtnReset.Clicked.Add(OnReset);
        resetAnimator = BtnReset.GetComponent<Animator>()!;
        this.Listen(EventName.GUIDE_CLEAR_RESET_BTN_DATA, OnClearResetBtnData);
        OnClearResetBtnData();
    }

    private void UpdateBtnReset(TutorialGameManager level)
    {
        if (!ResetGroup.ActiveSelf)
        {
            OnClearResetBtnData();
            return;
        }

        CarRewind rules = level.Player.Rewind;
        CarController car = level.Player.Car;
        float dt = Clock.DeltaTime;
        bool isDriving = inputData.accelerationOn || inputData.brakeReverseOn;
        if (isDriving)
        {
            resetFillElapsed = Math.Clamp(resetFillElapsed + dt, 0, rules.ChargeTime);
            ResetFill.FillAmount = 1 - (resetFillElapsed / rules.ChargeTime);
            BtnReset.IsInteractable = resetFillElapsed >= rules.ChargeTime;
            Show(BtnReset, resetFillElapsed >= rules.ChargeTime);
        }

        if (!car.VehicleIsGrounded && car.SpeedInHour <= rules.ResetSpeedThreshold)
        {
            resetTipElapsed += dt;
            if (resetTipElapsed >= rules.ResetTimeThreshold)
            {
                Prompt();
            }
        }
        else if (!triggerDrivingDisabled)
        {
            resetTipElapsed = 0;
            resetAnimator.SetBool("Active", false);
        }

        CheckStuck(car, rules, isDriving ? dt : 0);
    }

    private void CheckStuck(CarController car, CarRewind rules, float drivenSeconds)
    {
        Vector3 place = car.Transform.Position;
        if (car.CarControl is { Acceleration: not 0 } && !car.InHandBrake && !car.IsBurningTire && car.SpeedInHour <= rules.ResetSpeedThreshold2)
        {
            sampledCarPos ??= place;
            resetTipElapsed2 += drivenSeconds;
            if (resetTipElapsed2 >= rules.ResetTimeThreshold2 && !IsPrompting)
            {
                triggerDrivingDisabled = true;
                Prompt();
            }
        }
        else if (!IsPrompting)
        {
            sampledCarPos = null;
            resetTipElapsed2 = 0;
        }

        if (IsPrompting && sampledCarPos is { } from && Vector3.Distance(from, place) > rules.CumulativeTimeResetDis)
        {
            (triggerDrivingDisabled, resetTipElapsed2, sampledCarPos) = (false, 0, null);
            resetAnimator.SetBool("Active", false);
        }
    }

    private void Prompt()
    {
        if (!IsPrompting)
        {
            resetAnimator.SetBool("Active", true);
            Kernel.Event.Invoke(EventName.TIP_CAR_REWIND);
        }
    }

    private void OnClearResetBtnData()
    {
        (resetFillElapsed, resetTipElapsed, resetTipElapsed2) = (0, 0, 0);
        (triggerDrivingDisabled, sampledCarPos) = (false, null);
        resetAnimator.SetBool("Active", false);
        ResetFill.FillAmount = 1;
        BtnReset.IsInteractable = false;
        Show(BtnReset, false);
    }

    private void OnReset()
    {
        bool byTip = IsPrompting;
        OnClearResetBtnData();
        Level?.RewindCarToPreviousState();
        Guide?.TrackResetCar("主动重置", NewbieGuideManager.PlaceOfCar(), byTip ? 1 : 0);
    }
}
