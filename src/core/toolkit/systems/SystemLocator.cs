using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Keeps one system for each type, ticks them and disposes them with itself.</summary>
public class SystemLocator : ISystemLocator
{
    private readonly Dictionary<int, ISystem> _systems = [];

    // SPEED: the frame walks an array; it is made anew only after a change, which may come from inside the walk.
    private ISystem[]? _walk;
    private bool _disposing;

    /// <summary>In the order of registration.</summary>
    public IReadOnlyCollection<ISystem> systems => _systems.Values;

    /// <summary>Under its own class. A second one of the same class is refused with an exception.</summary>
    public virtual void Register(ISystem system) => Add(TypeId.StableId(system.GetType()), system);

    /// <summary>Under the type named here, which may be a base or an interface.</summary>
    public virtual void Register<T>(T system) where T : ISystem => Add(TypeId<T>.stableId, system);

    /// <summary>Makes one unless there is one.</summary>
    public virtual void Register<T>() where T : ISystem, new()
    {
        if (!_systems.ContainsKey(TypeId<T>.stableId))
        {
            Register<T>(new T());
        }
    }

    public virtual void UnRegister<T>() where T : ISystem
    {
        if (!_disposing && _systems.TryGetValue(TypeId<T>.stableId, out ISystem? system))
        {
            // It may remove itself in turn.
            _systems.Remove(TypeId<T>.stableId);
            _walk = null;
            system.Dispose();
        }
    }

    public virtual T? Get<T>() where T : ISystem => _systems.TryGetValue(TypeId<T>.stableId, out ISystem? system) && system is T found ? found : default;

    /// <summary>What systems register meanwhile starts with the next frame; what they remove is not called any more.</summary>
    public void Update(float deltaTime)
    {
        ISystem[] walk = _walk ??= [.. _systems.Values];
        foreach (ISystem system in walk)
        {
            if (system is not IOnUpdate updating || (walk != _walk && !_systems.ContainsValue(system)))
            {
                continue;
            }

            // Each on its own: one that fails every frame must not stop those behind it.
            Guard.Run((updating, deltaTime), static turn => turn.updating.OnUpdate(turn.deltaTime));
        }
    }

    public virtual void Dispose()
    {
        _disposing = true;
        foreach (ISystem system in _systems.Values)
        {
            Guard.Run(system, static system => system.Dispose());
        }

        _systems.Clear();
        _walk = null;
        GC.SuppressFinalize(this);
    }

    private void Add(int key, ISystem system)
    {
        if (_disposing)
        {
            return;
        }

        _systems.Add(key, system);
        _walk = null;
        (system as IOnInit)?.OnInit();
    }
}
