using System.Collections;
using Tovan.Engine.Physics;

namespace Tovan.Engine;

/// <summary>A piece of behaviour on a scene object.</summary>
/// <remarks>
/// Life: created, enabled, started, then steps and frames, disabled, destroyed. Public fields and settable properties are
/// its content: layouts and templates fill them and clones copy them, both BEFORE <see cref="OnCreated"/>, so setters must be harmless then.
/// </remarks>
public abstract class Component : EngineObject, ISwitchedLifetime
{
    private bool _enabled = true;
    private bool _isBeingDestroyed;
    private CancellationTokenSource? _lifetime;
    private Lifetime? _enabledTime;
    private List<Routine>? _routines;

    /// <summary>The object this component belongs to.</summary>
    public SceneObject SceneObject { get; internal set; } = null!;

    public Transform Transform => SceneObject.Transform;

    public override string Name
    {
        get => SceneObject.Name;
        set => SceneObject.Name = value;
    }

    /// <summary>Its own switch. Off: no steps and frames, while its event handlers, physics notices and direct calls still work.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value || IsDestroyed)
            {
                return;
            }

            _enabled = value;
            SyncEnabled();
        }
    }

    public bool IsActiveAndEnabled => _enabled && !IsDestroyed && SceneObject is not null && SceneObject.ActiveInHierarchy;

    /// <summary>Fires when the component is destroyed.</summary>
    public CancellationToken DestroyToken
    {
        get
        {
            if (_lifetime is null)
            {
                _lifetime = new CancellationTokenSource();
                if (IsDestroyed)
                {
                    _lifetime.Cancel();
                }
            }

            return _lifetime.Token;
        }
    }

    /// <inheritdoc/>
    public CancellationToken DisableToken => (_enabledTime ??= new Lifetime()).DestroyToken;

    internal ComponentClass Class { get; private set; } = null!;

    /// <summary>Where it stands among those of equal order: earlier created goes first.</summary>
    internal long CreationNumber { get; set; }

    /// <summary><see cref="OnCreated"/> has run: only from then on may others call it.</summary>
    public bool HasBeenCreated { get; private set; }

    internal bool HasBeenStarted { get; private set; }

    /// <summary>Between <see cref="OnEnabled"/> and <see cref="OnDisabled"/>.</summary>
    protected internal bool IsRunning { get; private set; }

    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Once, before the first physics step or frame.</summary>
    protected virtual void OnStarted() { }

    /// <summary>50 times per second of game time, before the solver.</summary>
    protected virtual void OnPhysicsStep() { }

    protected virtual void OnFrame() { }

    /// <summary>After all frame callbacks, awaits, tweens and animations.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    protected virtual void OnAppQuit() { }

    protected virtual void OnAppPause(bool paused) { }

    protected virtual void OnAppFocus(bool focused) { }

    /// <summary>The object got another parent, or its parent did.</summary>
    protected virtual void OnParentChanged() { }

    /// <summary>A child came, went or changed its place.</summary>
    protected virtual void OnChildrenChanged() { }

    /// <summary>A collider came into a trigger of this object, or this object's came into a trigger.</summary>
    protected virtual void OnTriggerEntered(Collider other) { }

    /// <summary>Each physics step while it is inside.</summary>
    protected virtual void OnTriggerStayed(Collider other) { }

    /// <summary>It left. Nothing is told when either side is switched off or destroyed.</summary>
    protected virtual void OnTriggerExited(Collider other) { }

    /// <summary>The object's body began to touch another solid collider.</summary>
    protected virtual void OnContactEntered(Contact contact) { }

    /// <summary>Each physics step while they touch.</summary>
    protected virtual void OnContactStayed(Contact contact) { }

    protected virtual void OnContactExited(Contact contact) { }

    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();

    /// <summary>Starts a routine: its first part runs inside this call. It ends for good when the object is switched off.</summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        if (!SceneObject.ActiveInHierarchy)
        {
            Log.Error($"No routine can start on the inactive object '{Name}'.", this);
            return Routine.Ended;
        }

        Routine routine = new(steps);
        (_routines ??= []).Add(routine);
        routine.Begin();
        _routines?.RemoveAll(static r => r.IsDone);
        return routine;
    }

    public void StopRoutine(Routine? routine)
    {
        routine?.Stop();
        _routines?.RemoveAll(static r => r.IsDone);
    }

    public void StopAllRoutines()
    {
        if (_routines is null)
        {
            return;
        }

        foreach (Routine routine in _routines.ToArray())
        {
            routine.Stop();
        }

        _routines.Clear();
    }

    internal void Attach(SceneObject owner)
    {
        SceneObject = owner;
        Class = ComponentClass.Of(GetType());
        CreationNumber = Id;
    }

    internal void RunCreated()
    {
        if (HasBeenCreated || IsDestroyed)
        {
            return;
        }

        HasBeenCreated = true;
        Guard.Run(this, static c => c.OnCreated());
    }

    /// <summary>Brings the running state in line with the switches; the callbacks come only on a real change.</summary>
    internal void SyncEnabled()
    {
        bool shouldRun = HasBeenCreated && IsActiveAndEnabled;
        if (shouldRun == IsRunning)
        {
            return;
        }

        IsRunning = shouldRun;
        if (shouldRun)
        {
            FrameLoop.Enlist(this);
            Guard.Run(this, static c => c.OnEnabled());
        }
        else
        {
            FrameLoop.Delist(this);
            Guard.Run(this, static c => c.OnDisabled());
            _enabledTime?.End();
        }
    }

    internal void RunStarted()
    {
        if (!HasBeenStarted && IsRunning)
        {
            HasBeenStarted = true;
            OnStarted();
        }
    }

    internal void CallPhysicsStep() => OnPhysicsStep();

    internal void CallFrame() => OnFrame();

    internal void CallLateFrame() => OnLateFrame();

    internal void CallAppQuit() => OnAppQuit();

    internal void CallAppPause(bool paused) => OnAppPause(paused);

    internal void CallAppFocus(bool focused) => OnAppFocus(focused);

    internal void CallParentChanged() => OnParentChanged();

    internal void CallChildrenChanged() => OnChildrenChanged();

    internal void CallTriggerEntered(Collider other) => OnTriggerEntered(other);

    internal void CallTriggerStayed(Collider other) => OnTriggerStayed(other);

    internal void CallTriggerExited(Collider other) => OnTriggerExited(other);

    internal void CallContactEntered(in Contact contact) => OnContactEntered(contact);

    internal void CallContactStayed(in Contact contact) => OnContactStayed(contact);

    internal void CallContactExited(in Contact contact) => OnContactExited(contact);

    internal override void DestroySelf()
    {
        if (IsDestroyed || _isBeingDestroyed)
        {
            return;
        }

        if (this is Transform && !SceneObject.IsBeingDestroyed)
        {
            Log.Error($"The transform of '{Name}' cannot be destroyed alone.", this);
            IsDying = false;
            return;
        }

        // The two calls below see a living component; it counts as none only afterwards. They may well destroy it or its object again.
        _isBeingDestroyed = true;
        _enabled = false;
        SyncEnabled();
        StopAllRoutines();
        if (HasBeenCreated)
        {
            Guard.Run(this, static c => c.OnDestroyed());
        }

        SceneObject.Forget(this);
        IsDestroyed = true;
        if (_lifetime is not null)
        {
            Guard.Run(_lifetime, static l => l.Cancel());
        }

        // Bound by somebody who was never switched on, or in the last moment.
        _enabledTime?.End();
        OnReleased();
    }
}
