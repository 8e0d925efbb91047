using SceneToolkit;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>Caps the particles of every effect that cars make, so that weaker devices draw fewer.</summary>
public sealed class ProfileSystem : Component, ISystem, IOnInit
{
    private const int MostParticles = 1000;

    private readonly List<ParticleEmitter> _particleSystems = [];

    [Transient]
    public int maxParticle { get; private set; } = MostParticles;

    public void OnInit()
    {
        Scenes.SceneLoaded += OnSceneLoaded;
        Scenes.ActiveSceneChanged += OnActiveSceneChanged;
        Scenes.SceneUnloaded += OnSceneUnloaded;
        this.Listen<ParticleSystemSpawn>(OnParticleSystemSpawn);
    }

    public void Dispose()
    {
        Scenes.SceneLoaded -= OnSceneLoaded;
        Scenes.ActiveSceneChanged -= OnActiveSceneChanged;
        Scenes.SceneUnloaded -= OnSceneUnloaded;
    }

    /// <param name="target">0 to 1000.</param>
    public void SetParticleSystemLevel(int target)
    {
        maxParticle = Math.Clamp(target, 0, MostParticles);
        ClearNull();
        foreach (ParticleEmitter system in _particleSystems)
        {
            system.MaxCount = maxParticle;
        }
    }

    public void OnParticleSystemSpawn(ParticleSystemSpawn e)
    {
        _particleSystems.Add(e.system);
        e.system.MaxCount = maxParticle;
    }

    private void OnSceneLoaded(Scene scene, SceneLoadMode mode) => ClearNull();

    private void OnActiveSceneChanged(Scene before, Scene now) => ClearNull();

    private void OnSceneUnloaded(Scene scene) => ClearNull();

    private void ClearNull() => _particleSystems.RemoveAll(static system => !system);
}
