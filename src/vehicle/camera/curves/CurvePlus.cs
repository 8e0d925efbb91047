namespace Tovan.Vantorra.Car;

/// <summary>A value that a function leads from frame to frame, mostly towards a target.</summary>
/// <param name="function">From the frame's seconds to the new value.</param>
public sealed class CurvePlus(Func<float, float>? function)
{
    private float _valueAccu;

    public string? id { get; private set; }

    /// <summary>Shown instead.</summary>
    public float? shortCircuit { get; set; }

    public bool IsOn { get; set; }

    public float ValueAccu => IsOn ? _valueAccu : 0;

    /// <summary>Only the first name stays.</summary>
    public void SetID(string value) => id = string.IsNullOrEmpty(id) ? value : id;

    public void OnClear() => _valueAccu = 0;

    /// <summary>Once a frame.</summary>
    public float UpdateValue(float deltaTime) => _valueAccu = !IsOn ? 0 : shortCircuit ?? function?.Invoke(deltaTime) ?? 0;
}
