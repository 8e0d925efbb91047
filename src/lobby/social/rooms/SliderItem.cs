using System.Globalization;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A whole number between two others.</summary>
public partial class SliderItem
{
    private int _silderLimitMin;
    private int _silderLimitMax;

    public int SliderValue { get; private set; }

    public void SetSilderRange(int min, int max)
    {
        (_silderLimitMin, _silderLimitMax) = (min, max);
        TxtRangeMin.Value = min.ToString(CultureInfo.InvariantCulture);
        TxtRangeMax.Value = max.ToString(CultureInfo.InvariantCulture);
    }

    public void SetSilderValue(int value)
    {
        if (value != SliderValue)
        {
            SliderValue = Math.Clamp(value, _silderLimitMin, _silderLimitMax);
            Silder.SetSilently(_silderLimitMax == _silderLimitMin ? 0 : (SliderValue - _silderLimitMin) / (float)(_silderLimitMax - _silderLimitMin));
            TxtSilderValue.Value = SliderValue.ToString(CultureInfo.InvariantCulture);
        }
    }

    protected override void OnEventOnNumAddClickAction() => SetSilderValue(SliderValue + 1);

    protected override void OnEventOnNumSubClickAction() => SetSilderValue(SliderValue - 1);

    /// <param name="position">0 to 1, of the greatest value.</param>
    protected override void OnEventOnNumSliderChangeAction(float position) => SetSilderValue((int)MathF.Floor(_silderLimitMax * position));
}
