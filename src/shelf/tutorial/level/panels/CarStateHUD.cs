/*
 * Shows a car's gear, speed, revolutions and driving aids. SetData binds a car and fills in its
 * name and level; from then on OnFrame passes it to UpdateCar in each frame. The Show methods for
 * gear and speed remember what was shown last and write only on a change. A change of the
 * revolution state starts a colour fade that runs on over the following frames.
 */
using System.Globalization;
using System.Numerics;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Config.Extends;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.Tutorial;

/// <summary>A car's gauges with a bar of two colours. The display of the lessons has the same dashboard as a match; this one waits for somebody who binds a car to it.</summary>
public sealed class CarStateHUD : Component
{
    private const string NeutralGear = "N";
    private const string RearGear = "R";

    /// <summary>Fades a second.</summary>
    private const float ChangeColorSpeed = 10;

    /// <summary>Of the revolutions at which to shift up.</summary>
    private const float ShiftSoon = 0.9f;

    /// <summary>Canvas units.</summary>
    private const float BarLength = 240;

    private const float HandleHeight = 0.57f;

    private static readonly Colour s_neutral = new(1, 0.92156863f, 0.015686275f);
    private static readonly Colour s_red = new(1, 0, 0);
    private static readonly Colour s_grey = new(0.5f, 0.5f, 0.5f);

    public Text carLevelText = null!;
    public Text carNameText = null!;
    /// <summary>
    /// The entry at index i belongs to quality i + 1.
    /// </summary>
    public RectTransform[] levelBgList = [];

    // Below the moment to shift, and from it on.
    public RectTransform speedSliderFill1 = null!;
    public RectTransform speedSliderHandle1 = null!;
    public RectTransform speedSliderFill2 = null!;
    public RectTransform speedSliderHandle2 = null!;

    public Text currentGearText = null!;
    public Image gearCircleImage = null!;
    public Image gearCircleImage2 = null!;
    public Image gearCircleImage3 = null!;
    public Text speedText = null!;
    public Image absIcon = null!;
    public Image absIconOn = null!;
    public Image tcsIcon = null!;
    public Image tcsIconOn = null!;
    public Slider speedSlider = null!;

    private ICarGauges? _bindCar;
    /// <summary>
    /// Null until the first update, so that neutral, which is 0, is shown too.
    /// </summary>
    private int? _prevGear;
    /// <summary>
    /// No clamped speed can be -1, so the first one is written even if it is 0.
    /// </summary>
    private int _prevSpeed = -1;
    private RpmState _prevRpmState = RpmState.Low;

    public void SetData(int carId, ICarGauges car) => Bind(carId, car).Forget();

    public void UpdateCar(ICarGauges car)
    {
        // If the next gear is due at 6000 revolutions, this is true from 5400 on.
        bool shiftsSoon = car.EngineRPM >= ShiftSoon * car.RPMToNextGear;
        // During a gear change the display shows neutral, whatever gear the car reports.
        ShowGear(car.InChangeGear ? 0 : car.CurrentGear, shiftsSoon);
        // The clamp shows a negative speed as 0 and stops at the fastest speed on display.
        ShowSpeed(Math.Clamp(car.SpeedInHour, 0, CarStateMono.FastestShown).ToInt());
        absIconOn.SetActive(car.ABSIsActive);
        absIcon.SetActive(!car.ABSIsActive);
        tcsIconOn.SetActive(car.IsTractionCut);
        tcsIcon.SetActive(!car.IsTractionCut);
        ShowEngine(car, shiftsSoon);
    }

    /// <param name="type">1 to 3; others change nothing.</param>
    public void SetGearCircleColor(int type)
    {
        if (type is >= 1 and <= 3)
        {
            gearCircleImage.SetActive(type == 1);
            gearCircleImage2.SetActive(type == 2);
            gearCircleImage3.SetActive(type == 3);
        }
    }

    /// <summary>
    /// Fades the gear text and the first circle together, both starting from the text's present
    /// colour.
    /// </summary>
    public async GameTask DoSetColor(Colour targetColor)
    {
        Colour start = currentGearText.Colour;
        // At 0.03 seconds a frame t runs 0.3, 0.6, 0.9, so the fade takes about a tenth of a
        // second.
        for (float t = Clock.DeltaTime * ChangeColorSpeed; t < 1; t += Clock.DeltaTime * ChangeColorSpeed)
        {
            currentGearText.Colour = gearCircleImage.Colour = Colour.Lerp(start, targetColor, t);
            // The token ends the wait when this object is destroyed, so the fade does not go on
            // with dead texts.
            await GameTask.NextFrame(DestroyToken);
        }

        // The loop stops short of 1, so the exact target is set here.
        currentGearText.Colour = gearCircleImage.Colour = targetColor;
    }

    protected override void OnFrame()
    {
        // The car is held through an interface, where a plain null check does not notice a
        // destroyed engine object.
        if (_bindCar is not null and not EngineObject { IsDestroyed: true })
        {
            UpdateCar(_bindCar);
        }
    }

    private async GameTask Bind(int carId, ICarGauges car)
    {
        // Bound before the lookup, so the gauges run even for a car without a configuration row;
        // name and level then stay as they were.
        _bindCar = car;
        if (Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs.GetOrDefault(carId) is not { } row)
        {
            return;
        }

        carLevelText.Value = row.CarLevel.ToString(CultureInfo.InvariantCulture);
        for (int i = 0; i < levelBgList.Length; i++)
        {
            levelBgList[i].SetActive(((CarLevel)row.CarLevel).Quality == i + 1);
        }

        carNameText.Rect.Height = 50;
        carNameText.Value = row.CarTitle;
        // A frame passes between setting the title and reading the Size that the final height is
        // taken from.
        await GameTask.NextFrame(DestroyToken);
        carNameText.Rect.Height = carNameText.Size + 7.5f;
    }

    private void ShowGear(int gear, bool shiftsSoon)
    {
        if (gear == _prevGear)
        {
            return;
        }

        _prevGear = gear;
        (currentGearText.Value, currentGearText.Colour, int circle) = gear switch
        {
            < 0 => (RearGear, s_red, 3),
            0 => (NeutralGear, s_neutral, 2),
            _ => (gear.ToString(CultureInfo.InvariantCulture), shiftsSoon ? s_red : s_grey, shiftsSoon ? 3 : 1),
        };
        // Circle 1 goes with a forward gear, 2 with neutral, and 3 with reverse or a forward gear
        // that is soon to be shifted.
        SetGearCircleColor(circle);
    }

    private void ShowSpeed(int speed)
    {
        if (speed != _prevSpeed)
        {
            _prevSpeed = speed;
            speedText.Value = CarStateMono.TextOf(speed);
        }
    }

    /// <summary>
    /// Only one of the two bars is visible at a time, and its handle follows the slider: a value of
    /// 0.75 puts it at (0.75 - 1) * 240 = -60, a full bar at 0.
    /// </summary>
    private void ShowEngine(ICarGauges car, bool shiftsSoon)
    {
        speedSlider.Value = MathEx.Clamp01(car.EngineRPM / car.MaxRPM);
        // The slider has to drive the fill that is about to be visible.
        speedSlider.Fill = shiftsSoon ? speedSliderFill2 : speedSliderFill1;
        speedSliderFill1.SetActive(!shiftsSoon);
        speedSliderHandle1.SetActive(!shiftsSoon);
        speedSliderFill2.SetActive(shiftsSoon);
        speedSliderHandle2.SetActive(shiftsSoon);
        (shiftsSoon ? speedSliderHandle2 : speedSliderHandle1).AnchoredPosition = new Vector2((speedSlider.Value - 1) * BarLength, HandleHeight);

        RpmState state = CarStateMono.RpmStateOf(car);
        // Fading only on a change of state keeps a new fade from starting in every frame.
        if (state != _prevRpmState)
        {
            _prevRpmState = state;
            DoSetColor(Colour.White).Forget();
        }
    }
}
