using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend.Common;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>One setting of the wheels: its slider, with two more handles for when front and rear differ.</summary>
public sealed class WheelConfigItem : Component
{
    private const double Same = 1e-6;

    private Action<WheelConfigItem>? ActionValueChanged;

    /// <summary>The slider's own.</summary>
    public RectTransform? trueHandle { get; set; }

    /// <summary>Only shows a value.</summary>
    public RectTransform? fakeHandle1 { get; set; }

    public RectTransform? fakeHandle2 { get; set; }

    public TovanImage? ConfigIcon { get; set; }

    public TovanText? DebugText { get; set; }

    public TovanText? titleTxt { get; set; }

    /// <summary>From 0 to 1.</summary>
    public TovanSlider? slider { get; set; }

    public string NameLimit { get; private set; } = "";

    public string NameModify { get; private set; } = "";

    /// <summary>The player has let go of the slider.</summary>
    [Transient]
    public Action<WheelConfigItem>? ActionSliderChangeEnd { get; set; }

    public float SliderValue => slider!.Value;

    private RectTransform Handle => trueHandle ? trueHandle : slider!.Handle!;

    public void Init(string title, string nameModify, string nameLimit, Action<WheelConfigItem> actionValueChanged)
    {
        titleTxt!.Value = title;
        NameModify = nameModify;
        NameLimit = nameLimit;
        ActionValueChanged = actionValueChanged;
        ConfigIcon!.Sprite = UIUtils.GetWheelConfigOptionSprite(nameModify);
        slider!.Changed.Add(OnValueChanged);
        slider.onEndChangeAction += OnEndChangeAction;
        DebugText!.SceneObject.SetActive(false);
    }

    /// <summary>Shows one value; nobody is told.</summary>
    public void SetOneValue(float value)
    {
        slider!.SetSilently(value);
        ShowHandles(isOne: true);
    }

    /// <summary>Shows two values, or one where they are the same; nobody is told.</summary>
    public void SetTwoValue(float value1, float value2)
    {
        if (Math.Abs((double)value1 - value2) < Same)
        {
            SetOneValue(value1);
            return;
        }

        Place(fakeHandle1!, value1);
        Place(fakeHandle2!, value2);
        slider!.SetSilently(0);
        ShowHandles(isOne: false);
    }

    public void SetDebugText(string text)
    {
        DebugText!.Value = text;
        DebugText.SceneObject.SetActive(true);
    }

    public void Dispose()
    {
        slider!.Changed.Remove(OnValueChanged);
        slider.onEndChangeAction -= OnEndChangeAction;
    }

    private void Place(RectTransform handle, float value)
    {
        slider!.SetSilently(value);
        handle.AnchorMin = Handle.AnchorMin;
        handle.AnchorMax = Handle.AnchorMax;
        handle.AnchoredPosition = Handle.AnchoredPosition;
        handle.SizeDelta = Handle.SizeDelta;
    }

    private void ShowHandles(bool isOne)
    {
        Handle.SceneObject.SetActive(isOne);
        fakeHandle1!.SceneObject.SetActive(!isOne);
        fakeHandle2!.SceneObject.SetActive(!isOne);
        if (slider!.Fill)
        {
            slider.Fill.SceneObject.SetActive(isOne);
        }
    }

    private void OnValueChanged(float value)
    {
        ActionValueChanged?.Invoke(this);
        if (!Handle.SceneObject.ActiveSelf)
        {
            ShowHandles(isOne: true);
        }
    }

    private void OnEndChangeAction() => ActionSliderChangeEnd?.Invoke(this);
}
