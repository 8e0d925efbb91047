using Tovan.Engine;
using Tovan.Engine.Physics;

namespace SceneToolkit;

/// <summary>Passes a trigger's notices on to whoever subscribes, for colliders on chosen layers.</summary>
public sealed class Trigger3DEventEmitter : Component
{
    /// <summary>A bit for each layer that is reported. With none, nothing is.</summary>
    public int layerMask;

    public event Action<Collider>? TriggerEnter;

    public event Action<Collider>? TriggerExit;

    /// <summary>For each physics step in which a collider stays.</summary>
    public event Action<Collider>? TriggerStay;

    /// <summary>The collider on the same object.</summary>
    [Transient]
    public Collider? collider3D { get; set; }

    protected override void OnCreated() => collider3D = GetComponent<Collider>();

    protected override void OnTriggerEntered(Collider other) => Report(TriggerEnter, other);

    protected override void OnTriggerStayed(Collider other) => Report(TriggerStay, other);

    protected override void OnTriggerExited(Collider other) => Report(TriggerExit, other);

    private void Report(Action<Collider>? listeners, Collider other)
    {
        if ((layerMask & (1 << other.SceneObject.Layer)) != 0)
        {
            listeners?.Invoke(other);
        }
    }
}
