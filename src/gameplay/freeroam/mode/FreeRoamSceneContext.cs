using Tovan.Engine;
using Tovan.Engine.Picture;

namespace SceneToolkit.Vantorra;

/// <summary>In the world of free roam, cars mirror what stands around them. The two lowest quality levels do without, but for what is the same everywhere.</summary>
public sealed class FreeRoamSceneContext : Component, ISceneContext
{
    private const string City = "FreeRoam_city";
    private const string Everywhere = "EnvironmentReflections";

    /// <summary>The first one with reflections.</summary>
    private const int LowestLevel = 2;

    private ReflectionProbe[]? _reflectionProbes;

    public void OnInit()
    {
    }

    public void OnSceneLoaded(Scene scene, SceneLoadMode mode)
    {
        Quality.NumberChanged -= OnQualityLevelChanged;
        _reflectionProbes = null;
        if (scene.Name == City)
        {
            Quality.NumberChanged += OnQualityLevelChanged;
            _reflectionProbes = SceneObject.FindComponents<ReflectionProbe>();
            OnQualityLevelChanged(Quality.Number, Quality.Number);
        }
    }

    public void OnSceneUnloaded(Scene scene)
    {
    }

    public void Dispose() => Quality.NumberChanged -= OnQualityLevelChanged;

    protected override void OnDestroyed() => Dispose();

    private void OnQualityLevelChanged(int previous, int now)
    {
        foreach (ReflectionProbe probe in _reflectionProbes ?? [])
        {
            if (probe)
            {
                probe.SceneObject.SetActive(now >= LowestLevel || probe.Name == Everywhere);
            }
        }
    }
}
