using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Something in the world that a car can drive into. It stands on the ground as soon as there is ground.</summary>
public abstract class InteractItem : Component
{
    /// <summary>Physics steps between two searches for the ground.</summary>
    private const int UpdateCounter = 50;

    /// <summary>Metres above and below the wanted place in which the ground is looked for.</summary>
    private const float HalfGap = 10;

    protected Waypoint? _waypoint;
    protected SphereCollider? _collider;

    private int updateElapsed;
    private bool runLinecast;

    public abstract EInteractItem ItemType { get; }

    /// <summary>Its number among those of its kind.</summary>
    [Transient]
    public new int Id { get; set; }

    /// <summary>Metres from which a car can do something with it.</summary>
    [Transient]
    public float Radius { get; protected set; }

    /// <summary>A car is there.</summary>
    [Transient]
    public bool IsInteracting { get; protected set; }

    // Who came last; none once he has left.
    [Transient]
    public CarController? LastInteractCarController { get; set; }

    [Transient]
    public Body? LastInteractRigidbody { get; set; }

    /// <summary>The wanted place.</summary>
    [Transient]
    public Vector3 Position { get; private set; }

    [Transient]
    public Vector3 GroundPosition { get; private set; }

    /// <summary>A car has come.</summary>
    public virtual void ShowInteraction(CarController? car) => IsInteracting = true;

    /// <summary>The car has left, or the item goes.</summary>
    public virtual void HideInteraction(CarController? car) => IsInteracting = false;

    /// <summary>The car is still there; told in each physics step.</summary>
    public virtual void OnInteracting(CarController? car) => IsInteracting = true;

    /// <param name="position">None puts the item away.</param>
    public void SetPosition(Vector3? position)
    {
        Position = position ?? default;
        runLinecast = position is not null;
        Transform.Position = Position;
        if (runLinecast)
        {
            CheckSetPosition();
        }
    }

    protected static Engine.RectTransform? LabelOf(Waypoint? waypoint) => waypoint && waypoint.UI ? waypoint.UI.Rect : null;

    protected static bool IsSelfCar(CarController? car) => car && car.IsSelfCar();

    protected override void OnCreated()
    {
        SceneObject.Layer = Layers.InteractItem;
        _collider = GetComponent<SphereCollider>();
        _waypoint = GetComponent<Waypoint>();
        if (_waypoint)
        {
            _waypoint.InteractItem = this;
        }
    }

    protected override void OnPhysicsStep()
    {
        if (runLinecast && ++updateElapsed >= UpdateCounter)
        {
            updateElapsed = 0;
            CheckSetPosition();
        }
    }

    /// <summary>Reach and trigger are one.</summary>
    protected void SetReach(float metres)
    {
        Radius = metres;
        if (_collider)
        {
            _collider.Radius = metres;
        }
    }

    private void CheckSetPosition()
    {
        Vector3 gap = new(0, HalfGap, 0);
        if (PhysicsWorld.Linecast(Position + gap, Position - gap, out RayHit ground, Layers.GroundMask))
        {
            Transform.Position = GroundPosition = ground.Point;
            runLinecast = false;
        }
    }
}
