using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Knows every kind of ground, and which of them an object in the world is.</summary>
public sealed class GroundDetection : Singleton<GroundDetection>
{
    public const string Location = "Assets/Vantorra/BundleResources/Car/GroundDetection.prefab";

    /// <summary>Objects come and go with the streamed world: the destroyed ones are dropped when this many are known.</summary>
    private const int FewestToClean = 256;

    public GroundType DefaultGroundType = GroundType.Asphalt;
    public List<GroundConfig> Configs = [];

    private readonly Dictionary<GroundType, GroundConfig> _configs = [];
    private readonly Dictionary<SceneObject, IGroundEntity?> _grounds = [];
    private int _cleanAt = FewestToClean;
    private GroundConfig _default = new();

    /// <summary>The ground where nothing better is known.</summary>
    public static GroundConfig GetDefaultGroundConfig
    {
        get
        {
            if (!Instance && Assets.Load<SceneObject>(Location) is { } template)
            {
                SceneObject.Instantiate(template);
            }

            return Instance is { } found ? found._default : new GroundConfig();
        }
    }

    public static GroundConfig GetGroundConfig(GroundType type)
    {
        if (Instance is { } known)
        {
            return known._configs.GetValueOrDefault(type, known._default);
        }

        Log.Error("Scene without GroundDetection");
        return new GroundConfig();
    }

    /// <summary>What an object tells of its ground; null for one that tells nothing.</summary>
    public static IGroundEntity? GetGroundEntity(SceneObject obj)
    {
        if (Instance is not { } known)
        {
            Log.Error("Scene without GroundDetection");
            return null;
        }

        // SPEED: every wheel asks in every step, so the object's components are searched only once.
        if (!known._grounds.TryGetValue(obj, out IGroundEntity? entity))
        {
            known.Clean();
            known._grounds[obj] = entity = obj.GetComponent<IGroundEntity>() ?? FindLand(obj);
        }

        return entity;
    }

    /// <summary>For authors: names every ground whose effects are missing.</summary>
    public void CheckParticleTemplates()
    {
        foreach (GroundConfig config in Configs)
        {
            Check(config.IdleParticles, "Idle", config.GroundType);
            Check(config.SlipParticles, "Slip", config.GroundType);
        }
    }

    protected override void AwakeSingleton()
    {
        foreach (GroundConfig config in Configs)
        {
            foreach (GroundType type in (ReadOnlySpan<GroundType>)[config.GroundType, .. config.AlsoFor])
            {
                if (!_configs.TryAdd(type, config))
                {
                    Log.Error("Has duplicate type configs", this);
                }
            }
        }

        _default = _configs.GetValueOrDefault(DefaultGroundType, _default);
    }

    /// <summary>Bare ground is part of the land that the scene shows.</summary>
    private static LandGroundEntity? FindLand(SceneObject obj)
    {
        if (obj.GetComponent<GroundCollider>() is null || GroundRenderer.Current is not { Land: { } land })
        {
            return null;
        }

        LandGroundEntity entity = obj.AddComponent<LandGroundEntity>();
        entity.Land = land;
        return entity;
    }

    private static void Check(GroundConfig.ParticleConfig[] particles, string kind, GroundType ground)
    {
        foreach (GroundConfig.ParticleConfig particle in particles)
        {
            if (!particle.ParticleTemplate)
            {
                Log.Error($"{ground} {kind} Particle prefab is null");
            }
        }
    }

    protected override void OnEnabled() => Scenes.SceneLoaded += ForgetOldWorld;

    protected override void OnDisabled() => Scenes.SceneLoaded -= ForgetOldWorld;

    /// <summary>What was driven on holds all that hung on it.</summary>
    private void ForgetOldWorld(Scene scene, SceneLoadMode mode)
    {
        _cleanAt = 0;
        Clean();
    }

    private void Clean()
    {
        if (_grounds.Count < _cleanAt)
        {
            return;
        }

        foreach (SceneObject gone in _grounds.Keys.Where(static o => o.IsDestroyed).ToArray())
        {
            _grounds.Remove(gone);
        }

        _cleanAt = Math.Max(FewestToClean, _grounds.Count * 2);
    }
}
