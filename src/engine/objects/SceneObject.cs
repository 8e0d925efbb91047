namespace Tovan.Engine;

/// <summary>A thing in a scene: a name, a place in the tree and the components that make it what it is.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private bool _activeSelf = true;
    private Scene? _scene;

    /// <summary>A new, active root of the active scene.</summary>
    public SceneObject(string name = "New Object", params ReadOnlySpan<Type> components)
        : this(name, FindTransform(components))
    {
        EnterWorld(null, Scenes.Active);
        foreach (Type type in components)
        {
            if (!typeof(Transform).IsAssignableFrom(type))
            {
                AddComponent(type);
            }
        }
    }

    /// <summary>An object outside the world, as templates and the loader build them.</summary>
    internal SceneObject(string name, Transform transform)
    {
        Name = name;
        Transform = transform;
        Transform.Attach(this);
        _components.Add(Transform);
    }

    public string Tag { get; set; } = "Untagged";

    /// <summary>0 to 31, see <see cref="Layers"/>.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                LayerChanges++;
            }
        }
    }

    public Transform Transform { get; private set; }

    /// <summary>The own switch, whatever the ancestors say.</summary>
    public bool ActiveSelf => _activeSelf;

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>Null for templates and what is being built.</summary>
    public Scene? Scene => Transform.Root.SceneObject._scene;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>Rises with each change of any object's layer: what touched may have to part.</summary>
    public static int LayerChanges { get; private set; }

    internal bool IsBeingDestroyed { get; private set; }

    /// <summary>Switches the object. Enable and disable callbacks of the whole subtree run inside this call.</summary>
    public void SetActive(bool active)
    {
        if (IsDestroyed || _activeSelf == active)
        {
            return;
        }

        _activeSelf = active;
        RefreshActive();
    }

    public void SetLayerInSubtree(int layer)
    {
        Layer = layer;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.GetChild(i).SceneObject.SetLayerInSubtree(layer);
        }
    }

    /// <summary>A new child. Below a template it stays outside the world like its parent.</summary>
    public SceneObject AddChild(string name)
    {
        SceneObject child = new(name, Transform.CreateSame()) { Layer = Layer };
        child.EnterWorld(Transform, null);
        return child;
    }

    public T AddComponent<T>() where T : Component => (T)AddComponent(typeof(T));

    /// <summary>Adds a component; on an active object it is created and enabled before this returns.</summary>
    public Component AddComponent(Type type)
    {
        if (typeof(Transform).IsAssignableFrom(type))
        {
            return UseTransform(type);
        }

        Component component = Attach(type);
        if (ActiveInHierarchy)
        {
            component.RunCreated();
            component.SyncEnabled();
        }

        return component;
    }

    public T GetOrAddComponent<T>() where T : Component => GetComponent<T>() is { } found ? found : AddComponent<T>();

    /// <summary>Attaches without any callback, as loaders do: those come when the finished object enters the world.</summary>
    public Component Attach(Type type)
    {
        Component component = (Component)Activator.CreateInstance(type)!;
        component.Attach(this);
        _components.Add(component);
        return component;
    }

    /// <summary>Replaces the transform by one of another kind, keeping place and children.</summary>
    public Transform UseTransform(Type type)
    {
        if (type.IsInstanceOfType(Transform))
        {
            return Transform;
        }

        Transform made = (Transform)Activator.CreateInstance(type)!;
        made.Attach(this);
        Transform old = Transform;
        _components[0] = made;
        Transform = made;
        made.TakeOver(old);
        old.IsDestroyed = true;
        if (ActiveInHierarchy)
        {
            made.RunCreated();
            made.SyncEnabled();
        }

        return made;
    }

    /// <summary>Sets the own switch of an object that is still being built.</summary>
    public void PresetActive(bool active) => _activeSelf = active;

    private static Transform FindTransform(ReadOnlySpan<Type> components)
    {
        foreach (Type type in components)
        {
            if (typeof(Transform).IsAssignableFrom(type))
            {
                return (Transform)Activator.CreateInstance(type)!;
            }
        }

        return new Transform();
    }

    internal void Forget(Component component)
    {
        if (!IsBeingDestroyed)
        {
            _components.Remove(component);
        }
    }

    internal void MoveToScene(Scene scene)
    {
        if (_scene == scene)
        {
            return;
        }

        _scene?.RemoveRoot(this);
        _scene = scene;
        scene.AddRoot(this);
    }

    /// <summary>Called by the transform when the object became a root or stopped being one.</summary>
    internal void SyncSceneRoot(Scene? sceneOfOldRoot)
    {
        if (Transform.Parent is null)
        {
            if (sceneOfOldRoot is not null)
            {
                MoveToScene(sceneOfOldRoot);
            }
        }
        else if (_scene is not null)
        {
            _scene.RemoveRoot(this);
            _scene = null;
        }
    }

    /// <summary>Takes a tree built outside into the world: first every component is created, parents first, then all are enabled.</summary>
    internal void EnterWorld(Transform? parent, Scene? sceneOfRoot)
    {
        if (parent is not null)
        {
            Transform.Place(parent);
        }
        else
        {
            MoveToScene(sceneOfRoot!);
        }

        RefreshActive();
    }

    /// <summary>Takes the roots of a scene into the world as one: all are created before any is enabled.</summary>
    internal static void EnterTogether(IReadOnlyList<SceneObject> roots, Scene scene)
    {
        List<Component> changed = ComponentLists.Take();
        foreach (SceneObject root in roots)
        {
            root.MoveToScene(scene);
            if (root._activeSelf && scene.IsShown)
            {
                root.Collect(true, changed);
            }
        }

        CallChanged(changed, active: true);
    }

    /// <summary>Recomputes "active in hierarchy" below here and runs the callbacks that follow from it.</summary>
    internal void RefreshActive()
    {
        bool parentActive = Transform.Parent is { } parent ? parent.SceneObject.ActiveInHierarchy : _scene is { IsShown: true };
        bool active = _activeSelf && parentActive;
        if (active == ActiveInHierarchy)
        {
            return;
        }

        List<Component> changed = ComponentLists.Take();
        Collect(active, changed);
        CallChanged(changed, active);
    }

    private static void CallChanged(List<Component> changed, bool active)
    {
        if (active)
        {
            // Two passes: the root tables of the interface must be bound before any child is enabled.
            foreach (Component component in changed)
            {
                if (component.SceneObject.ActiveInHierarchy)
                {
                    component.RunCreated();
                }
            }
        }

        foreach (Component component in changed)
        {
            component.SyncEnabled();
            if (!active)
            {
                component.StopAllRoutines();
            }
        }

        ComponentLists.Return(changed);
    }

    private void Collect(bool active, List<Component> into)
    {
        ActiveInHierarchy = active;
        into.AddRange(_components);
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            SceneObject child = Transform.GetChild(i).SceneObject;
            if (child._activeSelf)
            {
                child.Collect(active, into);
            }
        }
    }

    internal override void DestroySelf()
    {
        if (IsDestroyed || IsBeingDestroyed)
        {
            return;
        }

        // The whole subtree is disabled first, so that nobody is told of a partner that is half gone.
        _activeSelf = false;
        RefreshActive();
        Transform? parent = Transform.Parent;
        DestroyTree();
        if (parent is not null)
        {
            parent.RemoveChild(Transform);
        }
        else
        {
            _scene?.RemoveRoot(this);
        }
    }

    private void DestroyTree()
    {
        if (IsDestroyed || IsBeingDestroyed)
        {
            return;
        }

        IsBeingDestroyed = true;
        foreach (Component component in _components.ToArray())
        {
            if (!ReferenceEquals(component, Transform))
            {
                component.DestroySelf();
            }
        }

        foreach (Transform child in Transform.CopyChildren())
        {
            // A callback may have saved it by moving it elsewhere.
            if (ReferenceEquals(child.Parent, Transform))
            {
                child.SceneObject.DestroyTree();
            }
        }

        Transform.DestroySelf();
        IsDestroyed = true;
    }
}
