/*
 * Checks how a player takes over a car, how the dashboard shows it and how touch layouts steer it.
 * Cars, ground and the passing of time come from CarWorld. Control passes through CarControl on
 * the car, which holds either the player's input component or a Pedals object set by the test. The
 * touch test needs no car, since it reads the input component that the buttons write to.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car.Tests;

public sealed class PlayerCarTests : CarWorld
{
    [Fact]
    public void Hands_and_displays_go_over_with_the_player_from_car_to_car()
    {
        AddGround();
        CarController first = AddCar(new Vector3(0, 0.5f, 10));
        CarController second = AddCar(new Vector3(8, 0.5f, 10));
        PlayerController player = new SceneObject("Player").AddComponent<PlayerController>();
        CarControllerInput hands = player.SceneObject.AddComponent<CarControllerInput>();
        // The input component must be listed before the player enters a car, for entering is what
        // hands it over.
        player.InitializeObjects.Add(hands);
        CarController? left = null;
        player.OnExitAction += car => left = car;

        // Leaving without a car must be harmless and tell nobody.
        player.ExitFromCar();
        player.EnterInCar(first);
        player.EnterInCar(second);
        // Changing straight from one car to the other frees the first but does not raise
        // OnExitAction; that comes with the real exit below.
        Assert.Null(left);
        Assert.Null(first.CarControl);
        Assert.Same(hands, second.CarControl);
        Assert.True(second.IsPlayerVehicle);

        player.ExitFromCar();
        Assert.Same(second, left);
        Assert.Null(second.CarControl);
        Assert.False(second.IsPlayerVehicle);
    }

    [Fact]
    public void The_dashboard_tells_speed_gear_and_what_helps()
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0.5f, 10), new Pedals { Acceleration = 1 });
        CarStateUI board = new SceneObject("Board").AddComponent<CarStateUI>();
        board.CurrentSpeedText = new SceneObject("Speed").AddComponent<Text>();
        board.CurrentGearText = new SceneObject("Gear").AddComponent<Text>();
        board.HandbrakeIcon = new SceneObject("Hand brake").AddComponent<Image>();
        board.Init(car);
        Run(6);
        // The text is compared with the car's speed at this moment, rounded to a whole number, so
        // no fixed speed has to be known.
        Assert.Equal(Math.Round(car.SpeedInHour).ToString(), board.CurrentSpeedText.Value);
        Assert.Equal(car.CurrentGear.ToString(), board.CurrentGearText.Value);
        Assert.Equal(0, board.HandbrakeIcon.Colour.A);
        // The new pedals replace the old ones, and one step is enough for the icon to go from
        // clear to opaque.
        car.CarControl = new Pedals { HandBrake = true };
        Run(Step);
        Assert.Equal(1, board.HandbrakeIcon.Colour.A);
    }

    [Fact]
    public void Layouts_for_fingers_drive_the_car_and_are_remembered()
    {
        CarControllerInput hands = new SceneObject("Driver").AddComponent<CarControllerInput>();
        SceneObject panel = new("Panel");
        // The panel stays off until layouts, buttons and target are set, so that MobileUI goes
        // active with all of them in place.
        panel.SetActive(false);
        MobileUI screen = panel.AddComponent<MobileUI>();
        ButtonControls buttons = panel.AddChild("Buttons").AddComponent<ButtonControls>();
        buttons.AccelerationBtn = buttons.SceneObject.AddChild("Gas").AddComponent<Button>();
        buttons.LeftSteerBtn = buttons.SceneObject.AddChild("Left").AddComponent<Button>();
        SteerWheelControls wheel = panel.AddChild("Wheel").AddComponent<SteerWheelControls>();
        screen.AllControls = [buttons, wheel];
        (screen.UserInput, screen.IsAlwaysShown) = (hands, true);
        panel.SetActive(true);
        Run(Step);

        buttons.AccelerationBtn.OnPointerDown(new PointerEvent());
        // Steering answers to a finger that slides onto the button, while the gas is pressed.
        buttons.LeftSteerBtn.OnPointerEnter(new PointerEvent());
        Assert.Equal((1f, -1f), (hands.Acceleration, hands.TargetHorizontal));

        // Another layout takes the fingers off the pedals of this one.
        screen.OnSelectNextControl();
        // No finger was lifted, so the zeros come from the change of layout itself. Otherwise the
        // car would go on driving with the buttons hidden.
        Assert.Equal((0f, 0f), (hands.Acceleration, hands.TargetHorizontal));
        Assert.Equal((false, true), (buttons.SceneObject.ActiveSelf, wheel.SceneObject.ActiveSelf));
        // The index went from 0, the buttons, to 1, the wheel, and is saved under this key.
        Assert.Equal(1, Kernel.LocalSave.GetInt("MobileControlsIndex"));
    }
}
