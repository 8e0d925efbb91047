/*
 * Ties the touch buttons to the car's input and shows one of the steering layouts. OnCreated
 * decides whether the whole is shown and hands the input to the layouts; OnStarted restores the
 * saved choice and connects the command buttons. From then on clicks do the work, either going
 * straight to the input or passing through OnSelectNextControl, which saves the new choice before
 * showing it.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car;

/// <summary>The driving controls on a touch screen: several layouts to choose from, and buttons for commands. Hidden where there is a keyboard.</summary>
public sealed class MobileUI : Component
{
    private const string ChoiceKey = "MobileControlsIndex";

    public CarControllerInput? UserInput;
    public PlayerController? PlayerController;
    public Text? CurrentControlText;

    /// <summary>In the order in which the player comes upon them.</summary>
    public List<BaseControls> AllControls = [];

    public Button? SelectNextControl;
    public Button? NextGearBtn;
    public Button? PrevGearBtn;
    public Button? SwitchLightsBtn;
    public Button? SwitchLeftTurnSignalBtn;
    public Button? SwitchRightTurnSignalBtn;
    public Button? SwitchAlarmBtn;
    public Button? ResetCarBtn;
    public Button? RestoreCarBtn;
    public Button? ChangeViewBtn;
    public Button? ExitFromCar;

    /// <summary>Shows them also on a desktop.</summary>
    public bool IsAlwaysShown;

    public int SelectedIndex { get; private set; }

    /// <summary>Shows one layout and hides the others.</summary>
    public void SelectControl(int index)
    {
        // Neither SelectedIndex nor the save is changed here. An index outside the list hides
        // every layout and leaves the text as it was.
        for (int i = 0; i < AllControls.Count; i++)
        {
            AllControls[i].SceneObject.SetActive(i == index);
            if (i == index && CurrentControlText)
            {
                CurrentControlText.Value = AllControls[i].Name;
            }
        }
    }

    public void OnSelectNextControl()
    {
        if (AllControls.Count > 0)
        {
            // The remainder leads from the last layout back to the first: with three, 2 becomes 3
            // % 3 = 0. The count check before it also keeps the division from failing on an empty
            // list.
            SelectedIndex = (SelectedIndex + 1) % AllControls.Count;
            Kernel.LocalSave.SetInt(ChoiceKey, SelectedIndex);
            SelectControl(SelectedIndex);
        }
    }

    protected override void OnCreated()
    {
        bool isShown = IsAlwaysShown || OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();
        SceneObject.SetActive(isShown);
        if (isShown && UserInput)
        {
            // Layouts get the input only where the controls are shown, and each Init adds handlers
            // to its buttons, so it must run once for each layout.
            AllControls.ForEach(c => c.Init(UserInput));
        }
    }

    protected override void OnStarted()
    {
        // A controller that was assigned wins; the parents are searched only without one.
        PlayerController = PlayerController ? PlayerController : SceneObject.GetComponentInParent<PlayerController>();
        SelectedIndex = Kernel.LocalSave.GetInt(ChoiceKey);
        SelectControl(SelectedIndex);
        SelectNextControl?.Clicked.Add(OnSelectNextControl);
        if (UserInput is { } input)
        {
            NextGearBtn?.Clicked.Add(input.NextGear);
            PrevGearBtn?.Clicked.Add(input.PrevGear);
            SwitchLightsBtn?.Clicked.Add(input.SwitchLights);
            SwitchLeftTurnSignalBtn?.Clicked.Add(input.SwitchLeftTurnSignal);
            SwitchRightTurnSignalBtn?.Clicked.Add(input.SwitchRightTurnSignal);
            SwitchAlarmBtn?.Clicked.Add(input.SwitchAlarm);
            ResetCarBtn?.Clicked.Add(input.ResetCar);
            RestoreCarBtn?.Clicked.Add(input.RestoreCar);
            ChangeViewBtn?.Clicked.Add(input.ChangeView);
        }

        // Read once, so CanExitFromCar must be true before this runs for the button to appear and
        // work.
        bool canExit = PlayerController is { CanExitFromCar: true };
        ExitFromCar?.SceneObject.SetActive(canExit);
        if (canExit)
        {
            ExitFromCar?.Clicked.Add(PlayerController!.ExitFromCar);
        }
    }
}
