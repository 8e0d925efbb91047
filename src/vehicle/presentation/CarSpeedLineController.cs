using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>The lines themselves: grains of sand that streak past the camera, and lines over the finished picture. They cost nothing while they are not seen.</summary>
public sealed class CarSpeedLineController : Component
{
    private static readonly int s_strength = Material.PropertyId("_Strength");

    private readonly ShaderFeature _lines = new("SpeedLines", new Material("speedlines")) { IsActive = false };
    private float _mostGrains;

    /// <summary>At full speed, 0 to 1.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>Its rate is that at full speed.</summary>
    public ParticleEmitter? Grains { get; set; }

    public void SetAlpha(float alpha)
    {
        // SPEED: a change of the whole picture is dear where the processor draws; there the grains must do.
        _lines.IsActive = alpha > 0 && Quality.Current.HasWideLight;
        _lines.Material.SetFloat(s_strength, Strength * alpha);
        SetGrains(Strength * alpha);
    }

    protected override void OnCreated()
    {
        _mostGrains = Grains?.Rate ?? 0;
        SetGrains(0);
    }

    protected override void OnEnabled() => ScreenFeatures.All.Add(_lines);

    protected override void OnDisabled() => ScreenFeatures.All.Remove(_lines);

    private void SetGrains(float part)
    {
        if (Grains is { } grains && grains)
        {
            grains.Rate = _mostGrains * part;
        }
    }
}
