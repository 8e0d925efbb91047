using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>The lines themselves, drawn over the finished picture; they cost nothing while they are not seen.</summary>
public sealed class CarSpeedLineController : Component
{
    private static readonly int s_strength = Material.PropertyId("_Strength");

    private readonly ShaderFeature _lines = new("SpeedLines", new Material("speedlines")) { IsActive = false };

    /// <summary>At full speed, 0 to 1.</summary>
    public float Strength { get; set; } = 1;

    public void SetAlpha(float alpha)
    {
        _lines.IsActive = alpha > 0;
        _lines.Material.SetFloat(s_strength, Strength * alpha);
    }

    protected override void OnEnabled() => ScreenFeatures.All.Add(_lines);

    protected override void OnDisabled() => ScreenFeatures.All.Remove(_lines);
}
