using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Keeps the effects of broken things few, and clears their pieces away when nobody looks.</summary>
public sealed class EnvironmentItemManager : Component
{
    /// <summary>Pieces that lie about at most.</summary>
    public const int MaxBroken = 32;

    /// <summary>Of one kind; a further one takes the place of the oldest.</summary>
    private const int MaxUsing = 4;

    private const int MaxPooled = 32;
    private const double FragmentSeconds = 4;

    private static EnvironmentItemManager? s_instance;

    private readonly List<DestructibleItemFragment> fragmentList = new(MaxBroken);
    private readonly Dictionary<string, Spares<SceneObject>> effectPool = [];
    private readonly Dictionary<string, List<EnvironmentItemEffectData>> usingEffect = [];
    private SceneObject? effectPoolRoot;

    /// <summary>The scene's own; the first who asks makes it.</summary>
    public static EnvironmentItemManager Instance => s_instance ? s_instance : s_instance = new SceneObject(nameof(EnvironmentItemManager)).AddComponent<EnvironmentItemManager>();

    public static EnvironmentItemManager? Existing => s_instance ? s_instance : null;

    /// <summary>Location of an effect, with {0} for its name.</summary>
    [Transient]
    public string EffectPathFormat { get; set; } = "{0}.prefab";

    public EnvironmentItemEffectData? GetEffect(string key, int defaultCapacity)
    {
        if (string.IsNullOrEmpty(key))
        {
            return null;
        }

        string location = string.Format(EffectPathFormat, key);
        if (!effectPool.TryGetValue(location, out Spares<SceneObject>? pool))
        {
            if (Assets.Load<SceneObject>(location) is not { } template)
            {
                return null;
            }

            effectPool[location] = pool = new Spares<SceneObject>(
                () => SceneObject.Instantiate(template), Take, PutBack, static effect => Destroy(effect), defaultCapacity, MaxPooled);
            usingEffect[location] = new List<EnvironmentItemEffectData>(MaxUsing);
        }

        List<EnvironmentItemEffectData> live = usingEffect[location];
        if (live.Count >= MaxUsing)
        {
            return live[0];
        }

        SceneObject made = pool.Get();
        EnvironmentItemEffectData data = new(location, made, made.GetComponentInChildren<ParticleEmitter>());
        live.Add(data);
        return data;
    }

    public void ReleaseEffect(EnvironmentItemEffectData data)
    {
        if (effectPool.TryGetValue(data.Key, out Spares<SceneObject>? pool))
        {
            pool.Release(data.Object);
        }
        else
        {
            Destroy(data.Object);
        }
    }

    public void RegisterFragments(DestructibleItemFragment[] fragments)
    {
        if (fragmentList.Count > 0)
        {
            ForceRemoveFragments(0, fragmentList.Count + fragments.Length - MaxBroken);
        }

        fragmentList.AddRange(fragments);
    }

    public void UnRegisterFragment(DestructibleItemFragment fragment) => fragmentList.Remove(fragment);

    /// <summary>Hides them, seen or not.</summary>
    public void ForceRemoveFragments(int index, int count)
    {
        count = Math.Min(count, fragmentList.Count - index);
        if (count > 0)
        {
            for (int i = index; i < index + count; i++)
            {
                fragmentList[i].Clear();
            }

            fragmentList.RemoveRange(index, count);
        }
    }

    protected override void OnCreated()
    {
        effectPoolRoot = new SceneObject("EnvironmentItemEffectPoolRoot");
        effectPoolRoot.Transform.SetParent(Transform);
    }

    protected override void OnFrame()
    {
        for (int i = fragmentList.Count - 1; i >= 0; i--)
        {
            if (Clock.Time - fragmentList[i].CreateTime > FragmentSeconds && !fragmentList[i].IsSeen)
            {
                fragmentList[i].Clear();
                fragmentList.RemoveAt(i);
            }
        }

        foreach (List<EnvironmentItemEffectData> live in usingEffect.Values)
        {
            for (int i = live.Count - 1; i >= 0; i--)
            {
                if (live[i].Particle is not { IsAlive: true })
                {
                    ReleaseEffect(live[i]);
                    live.RemoveAt(i);
                }
            }
        }
    }

    private static void Take(SceneObject effect)
    {
        effect.Transform.SetParent(null);
        effect.SetActive(true);
    }

    private void PutBack(SceneObject effect)
    {
        effect.Transform.SetParent(effectPoolRoot.OrNone()?.Transform);
        effect.SetActive(false);
    }
}
