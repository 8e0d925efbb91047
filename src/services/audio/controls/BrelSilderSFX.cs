using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;

namespace Vantorra.Logic;

/// <summary>Sounds while its slider is moved, once that is well away from where it stood at first.</summary>
public sealed class BrelSilderSFX : Component
{
    /// <summary>Path of the sound event.</summary>
    public string? reference;

    /// <summary>Share of the slider's range.</summary>
    public float thresholdPercent = 0.1f;

    private Slider? _slider;
    private SoundEvent? _event;
    private float _previousValue;

    protected override void OnCreated()
    {
        _slider = GetComponent<Slider>();
        if (_slider)
        {
            _previousValue = _slider.Value;
            _slider.Changed.Add(OnChanged);
        }
    }

    protected override void OnDestroyed()
    {
        if (_slider)
        {
            _slider.Changed.Remove(OnChanged);
        }

        _event?.Release();
    }

    private void OnChanged(float value)
    {
        if (string.IsNullOrEmpty(reference) || MathF.Abs(value - _previousValue) <= (_slider!.Max - _slider.Min) * thresholdPercent)
        {
            return;
        }

        _event ??= Sounds.Create(reference);
        _event.Stop();
        _event.Start();
    }
}
