using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Vantorra.Logic.Tutorial;

namespace Tovan.Vantorra.Tutorial;

/// <summary>The keys to drive with, as a new player learns them, and the few that appear when there is a use for them.</summary>
/// <remarks>While the car replays a drive, time runs only as long as the player does what he is being taught.</remarks>
public sealed partial class TutorialInputControllerPanel
{
    /// <summary>Seconds without the accelerator until somebody says so.</summary>
    private const float needTipSec = 3;

    private InputControllerUIInputData inputData;
    private InputControllerUIInputData lastInputData;
    private CarControllerInput? _userInput;
    private TutorialCarPack? _currentCarPack;
    private bool _abilityOfUserInput = true;
    private bool isQteMode;
    private bool qteCorrectCurrentFrame;
    private bool _remindingAccelerate;
    private float noResponseTimeSec;

    /// <summary>First and last in each frame, for the guide.</summary>
    public Action? OnUpdateBeforeAction { get; set; }

    public Action? OnUpdateAfterAction { get; set; }

    /// <summary>The player pressed where there is nothing.</summary>
    public Action? OnClickEmptyAreaAction { get; set; }

    /// <summary>A replayed drive stands still.</summary>
    public bool LockOfAnimator { get; set; }

    public InputControllerUIInputData InputData => inputData;

    public CarControllerInput? UserInput => _userInput is { IsDestroyed: false } ? _userInput : _userInput = SceneObject.FindComponent<CarControllerInput>();

    private static TutorialGameManager? Level => TutorialGameManager.SingletonNullable;

    private static INewbieGuideManager? Guide => Kernel.Inst.GetModule<INewbieGuideManager>();

    private Transform SteeringGroup => BtnLeft.Transform.Parent!.Parent!;

    public void ChangeQteMode(bool isQteMode)
    {
        this.isQteMode = isQteMode;
        qteCorrectCurrentFrame = false;
        noResponseTimeSec = 0;
    }

    /// <summary>Lets time run in this frame.</summary>
    public void CorrectInputInCurrentFrame() => qteCorrectCurrentFrame = true;

    protected override void Initialize()
    {
        InitReset();
        foreach (SceneObject part in (ReadOnlySpan<SceneObject>)[BtnPK.SceneObject, PickCarPackButton.SceneObject, BtnFootBrake.SceneObject, BtnHandBrake.SceneObject, SteeringGroup.SceneObject, ResetGroup])
        {
            part.SetActive(false);
        }

        PickCarPackButton.Clicked.Add(OnPickCarPackButtonClick);
        BtnPK.Clicked.Add(static () => Level?.OnBtnPk());
    }

    protected override void OnEnable()
    {
        // A key or a finger: whoever presses one of the two lets go of the other.
        Hold(BtnLeft, isOn => (inputData.turningLeft, inputData.turningRight) = (isOn, !isOn && inputData.turningRight), slides: true);
        Hold(BtnRight, isOn => (inputData.turningRight, inputData.turningLeft) = (isOn, !isOn && inputData.turningLeft), slides: true);
        Hold(BtnAccelerate, isOn => inputData.accelerationOn = isOn);
        Hold(BtnFootBrake, isOn => inputData.brakeReverseOn = isOn);
        Hold(BtnHandBrake, isOn => inputData.handBrake = isOn);
        this.ListenWhileEnabled<EnterCarPackArea>(OnEnterCarPackArea);
        this.ListenWhileEnabled<ExitCarPackArea>(OnExitCarPackArea);
        this.ListenWhileEnabled<TutorialCheckInPKDistance>(check => Show(BtnPK, check.canPK));
        this.ListenWhileEnabled(EventName.GUIDE_CLEAR_USER_INPUT, OnClearUserInput);
        this.ListenWhileEnabled(EventName.GUIDE_CHANGE_ABILITY_OF_USER_INPUT, isAble => _abilityOfUserInput = isAble);
        this.ListenWhileEnabled(EventName.GUIDE_CHANGE_INPUT_BTN_VIS, OnChangeInputBtnVis);
    }

    protected override void OnDisable()
    {
        foreach (QaviButton button in (ReadOnlySpan<QaviButton>)[BtnLeft, BtnRight, BtnAccelerate, BtnFootBrake, BtnHandBrake])
        {
            button.OnPointerDownAction = button.OnPointerUpAction = button.OnPointerEnterAction = button.OnPointerExitAction = null;
        }

        inputData.ClearData();
    }

    protected override void OnUpdate(float seconds)
    {
        OnUpdateBeforeAction?.Invoke();
        if (OnClickEmptyAreaAction is { } pressed && Input.WasPressed(Key.MouseLeft) && !CarControllerInput.IsPointerOverUIObject(Input.PointerPosition))
        {
            pressed();
        }

        if (Level is not { } level)
        {
            return;
        }

        UpdateBtnReset(level);
        if (level.Player.GetComponent<InputPlayback>() is { IsPlaying: true })
        {
            StepReplay(level);
        }
        else if (UserInput is { } hands)
        {
            if (hands.Enabled && _abilityOfUserInput)
            {
                Drive(hands);
            }

            lastInputData = inputData;
        }

        OnUpdateAfterAction?.Invoke();
    }

    protected override void OnDestroy()
    {
        // Nobody is left who would let time run again.
        if (_remindingAccelerate)
        {
            ChangeRemindAccelerateState(false).Forget();
        }
    }

    /// <param name="slides">A held pointer may come from another button, and leave for one.</param>
    private static void Hold(QaviButton button, Action<bool> set, bool slides = false)
    {
        button.GetComponent<ButtonKeys>()?.SharesWithCar = true;
        button.OnPointerDownAction = () => set(true);
        button.OnPointerUpAction = () => set(false);
        if (slides)
        {
            button.OnPointerEnterAction = () => set(Input.IsHeld(Key.MouseLeft));
            button.OnPointerExitAction = () => set(false);
        }
    }

    private static void Show(Component part, bool isShown)
    {
        if (part.SceneObject.ActiveSelf != isShown)
        {
            part.SceneObject.SetActive(isShown);
        }
    }

    private void StepReplay(TutorialGameManager level)
    {
        bool runs = isQteMode ? qteCorrectCurrentFrame : !LockOfAnimator && inputData.accelerationOn;
        qteCorrectCurrentFrame = false;
        if (runs)
        {
            level.ResumeGameTime();
            noResponseTimeSec = 0;
            if (_remindingAccelerate && !isQteMode)
            {
                ChangeRemindAccelerateState(false).Forget();
            }

            return;
        }

        level.StopGameTime();
        if (!isQteMode && !LockOfAnimator && (noResponseTimeSec += Clock.UnscaledDeltaTime) >= needTipSec && !_remindingAccelerate && Guide?.NeedRemindAccelerate() == true)
        {
            ChangeRemindAccelerateState(true).Forget();
        }
    }

    /// <summary>Only what has changed: the keyboard tells the car by itself.</summary>
    private void Drive(CarControllerInput hands)
    {
        if (inputData.turningLeft != lastInputData.turningLeft || inputData.turningRight != lastInputData.turningRight)
        {
            hands.SetSteer(inputData.turningLeft ? -1 : inputData.turningRight ? 1 : 0);
        }

        if (inputData.accelerationOn != lastInputData.accelerationOn)
        {
            hands.SetAcceleration(inputData.accelerationOn ? 1 : 0);
        }

        if (inputData.brakeReverseOn != lastInputData.brakeReverseOn)
        {
            hands.SetBrakeReverse(inputData.brakeReverseOn ? 1 : 0);
        }

        if (inputData.handBrake != lastInputData.handBrake)
        {
            hands.SetHandBrake(inputData.handBrake);
        }
    }

    private async GameTask ChangeRemindAccelerateState(bool newState)
    {
        _remindingAccelerate = newState;
        if (!newState)
        {
            GuideTip.HideGuideMask(BtnAccelerate.Rect);
            GuideTip.HideClickTip();
            return;
        }

        PanelMgr.Inst.ClosePanel<TutorialBigMapPanel>();
        await GuideTip.ShowGuideMask(BtnAccelerate.Rect, null).Until(DestroyToken);
        await GuideTip.ShowClickTipByGuideMaskCenter(default, showCircle: true, isClick: false).Until(DestroyToken);
    }

    private void OnEnterCarPackArea(EnterCarPackArea area)
    {
        _currentCarPack = area.pack;
        Show(PickCarPackButton, area.canPick);
    }

    private void OnExitCarPackArea(ExitCarPackArea _)
    {
        _currentCarPack = null;
        Show(PickCarPackButton, false);
    }

    private void OnPickCarPackButtonClick()
    {
        if (_currentCarPack is { IsDestroyed: false } pack)
        {
            Level?.PickupCarPack(pack);
        }
    }

    private void OnClearUserInput()
    {
        if (UserInput is { } hands)
        {
            hands.SetSteer(0);
            hands.SetAcceleration(0);
            hands.SetBrakeReverse(0);
            hands.SetHandBrake(false);
        }
    }

    private void OnChangeInputBtnVis(bool isShown)
    {
        foreach (QaviButton button in (ReadOnlySpan<QaviButton>)[BtnLeft, BtnRight, BtnAccelerate, BtnHandBrake, BtnFootBrake, BtnReset])
        {
            Show(button, isShown);
        }
    }
}
