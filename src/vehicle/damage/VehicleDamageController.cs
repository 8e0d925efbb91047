using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Dents a car where it was hit, breaks its glass and loosens its panels. Hits wait until the car is free again and are then worked off a few at a time.</summary>
public sealed partial class VehicleDamageController : Component
{
    /// <summary>Impulses in N·s as large as speeds in m/s.</summary>
    private const float ImpulseScale = 0.001f;

    public List<MeshRenderer> IgnoreDeformMeshes = [];
    public List<MeshCollider> IgnoreDeformColliders = [];
    public List<Transform> IgnoreFindInChildsMeshesAndColliders = [];

    private readonly List<DamageMeshData> DamageMeshDatas = [];
    private readonly List<DamageableData> DamageableDatas = [];
    private readonly List<DetachableObject> Detachables = [];
    private readonly List<MoveableDO> Moveables = [];
    private readonly List<DamageableObject> DamageableObjects = [];
    private readonly Queue<DamageData> DamageQueue = new();
    private readonly DamageSnapshot _snapshot = new();
    private Config _config = new();
    private CarController car = null!;
    private Vector3 LocalCenterPoint;

    /// <summary>0 to 1; also told when nothing changed.</summary>
    public event Action<float>? OnHealthPctChanged;

    public event Action<DamageData>? OnDamageAction;

    public float CurrentHealth { get; private set; }

    public float TotalHealth { get; private set; }

    public float HealthPct { get; private set; }

    /// <summary>There are dents to repair.</summary>
    public bool Damaged { get; private set; }

    /// <summary>In the world.</summary>
    public Vector3 CenterPoint => Transform.TransformPoint(LocalCenterPoint);

    /// <summary>Takes the settings of another car's damage, but for its switch and its accuracy.</summary>
    public void CopySettings(VehicleDamageController other)
    {
        (bool enabled, uint accuracy) = (_config.Enabled, _config.CalculationAccuracy);
        _config.Copy(other._config);
        (_config.Enabled, _config.CalculationAccuracy) = (enabled, accuracy);
    }

    /// <summary>Finds anew what can be dented, broken or lost.</summary>
    public void RefreshMeshData(Transform filterTarget, Transform colliderTarget)
    {
        DamageMeshDatas.Clear();
        FillByVisualMeshes(filterTarget);
        FillByColliderMeshes(colliderTarget);
        Replace(Detachables, SceneObject.GetComponentsInChildren<DetachableObject>().Concat(filterTarget.SceneObject.GetComponentsInChildren<DetachableObject>(includeInactive: true)).Distinct());
        Replace(Moveables, SceneObject.GetComponentsInChildren<MoveableDO>(includeInactive: true));
        Replace(DamageableObjects, filterTarget.SceneObject.GetComponentsInChildren<DamageableObject>(includeInactive: true).Where(static part => part is not Wheel));
        // The engine belongs to the car, not to what the car wears: it breaks too, but lasts so much longer that no bent car would look bent beside it.
        IEnumerable<DamageableObject> engine = car.EngineDamageableObject is { } part && part && !DamageableObjects.Contains(part) ? [part] : [];
        Replace(DamageableDatas, DamageableObjects.Concat(engine).Select(static part => new DamageableData(part)));

        Vector3 sum = default;
        int count = 0;
        foreach (DamageMeshData mesh in DamageMeshDatas)
        {
            foreach (Vector3 vertex in mesh.Verts)
            {
                sum += vertex + mesh.Node.LocalPosition;
            }

            count += mesh.Verts.Length;
        }

        LocalCenterPoint = count > 0 ? sum / count : car.RB.CentreOfMass;
        if (DamageableObjects.Count > 0)
        {
            TotalHealth = DamageableObjects.Sum(static part => part.Health);
            CalculatedVehicleHealth();
        }
    }

    public void CalculatedVehicleHealth()
    {
        CurrentHealth = 0;
        foreach (DamageableObject part in DamageableObjects)
        {
            // A lamp that was hit twice as hard as it can bear takes nothing from the others.
            CurrentHealth += part ? MathF.Max(part.Health, 0) : 0;
        }

        HealthPct = TotalHealth == 0 ? 0 : CurrentHealth / TotalHealth;
        OnHealthPctChanged?.Invoke(HealthPct);
    }

    /// <summary>Loose panels pass their own contacts on to the car.</summary>
    public void HandleCollision(in Contact collision)
    {
        if (_config.Enabled && Enabled)
        {
            QueueCollision(collision);
        }
    }

    protected override void OnCreated()
    {
        car = GetComponent<CarController>() ?? throw new InvalidOperationException("damage needs a car");
        _config = car.CarComponents.VehicleDamageConfig;
        car.OnCarParameterAppliedCompleted += _snapshot.Clear;
        car.OnCarViewChanged += OnCarViewChanged;
    }

    protected override void OnStarted()
    {
        RefreshMeshData(car.CarView ? car.CarView.Transform : Transform, Transform);
        WatchLevels(car.CarView);
    }

    /// <summary>The view goes back to its pool as it came.</summary>
    protected override void OnDestroyed()
    {
        WatchLevels(null);
        ForceRestoreCar();
        car.OnCarParameterAppliedCompleted -= _snapshot.Clear;
        car.OnCarViewChanged -= OnCarViewChanged;
    }

    protected override void OnContactEntered(Contact contact) => HandleCollision(contact);

    protected override void OnContactStayed(Contact contact) => HandleCollision(contact);

    protected override void OnPhysicsStep()
    {
        if (!_config.Enabled)
        {
            return;
        }

        if (ApplyingHistory)
        {
            CheckDamageHistory();
        }
        else if (car.OnCollisionState == OnCollisionState.Exit)
        {
            CheckDamageQueue();
        }
    }

    private static void Replace<T>(List<T> list, IEnumerable<T> with)
    {
        list.Clear();
        list.AddRange(with);
    }

    private void FillByVisualMeshes(Transform target)
    {
        IReadOnlyList<Transform> ignored = target.SceneObject.GetComponent<CarView>()?.IgnoreFindInChildsMeshes ?? IgnoreFindInChildsMeshesAndColliders;
        foreach (MeshRenderer renderer in target.SceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            // Tyres don't dent, and parts that a level of detail has merged into the body keep their place in the list.
            if (!renderer.Mesh || IgnoreDeformMeshes.Contains(renderer) || ignored.Any(node => renderer.Transform != node && renderer.Transform.IsChildOf(node)))
            {
                continue;
            }

            MeshCollider? collider = renderer.GetComponent<MeshCollider>();
            Mesh own = renderer.OwnMesh()!;
            if (collider && !IgnoreDeformColliders.Contains(collider))
            {
                collider.Mesh = own;
            }

            DamageMeshDatas.Add(new DamageMeshData(renderer.Transform, own, collider));
        }

        if (DamageMeshDatas.Count == 0)
        {
            Log.Error("DeformMeshes not found (Maybe the 'Read/Write Enabled' checkbox is disabled)", this);
        }
    }

    /// <summary>Only for cars whose meshes are what they collide with.</summary>
    private void FillByColliderMeshes(Transform target)
    {
        if (DamageMeshDatas.Exists(static data => data.Collider is null))
        {
            return;
        }

        foreach (MeshCollider collider in target.SceneObject.GetComponentsInChildren<MeshCollider>())
        {
            if (collider.Mesh && !IgnoreDeformColliders.Contains(collider) && !IgnoreFindInChildsMeshesAndColliders.Exists(node => collider.Transform != node && collider.Transform.IsChildOf(node)))
            {
                DamageMeshDatas.Add(new DamageMeshData(collider.Transform, collider.Mesh.Copy(), collider));
            }
        }
    }

    /// <summary>How easily a model is damaged, and how it is repaired.</summary>
    [ContentRecord]
    public sealed class Config
    {
        public bool Enabled = true;
        public float DamageFactor = 1;

        /// <summary>The longest force that counts; it dents the widest.</summary>
        public float MaxCollisionMagnitude = 50;

        public float MaxImpulseMagnitude = 35;

        /// <summary>Metres around the hit that bend, at the longest force.</summary>
        public float MaxDeformRadiusInMaxMag = 3;

        /// <summary>Metres around the hit in which parts lose health.</summary>
        public float MaxDamageableRadiusInMaxMag = 10;

        public float DeformMultiplier = 0.3f;

        /// <summary>From the hit (0) to the radius (1), over the squared distance.</summary>
        public Curve DamageDistanceCurve = new(new CurveKey(0, 1), new CurveKey(1, 1));

        /// <summary>Points that one hit has, and hits that one physics step works off.</summary>
        public int MaxContactPoints = 3;

        public int MaxDamageQueueCount = 200;
        public bool UseNoise = true;
        public int NoiseSize = 10;
        public bool CalculateNormals = true;

        /// <summary>A repair stands the car upright first.</summary>
        public bool MoveCarWhileRestoring = true;

        public bool SmoothMeshRestore = true;
        public Curve SmoothRestoreCurve = Curve.Parse("0 0 -0.8 -0.8; 1 1 -1.4 -1.4");

        /// <summary>Parts of the repair in a second.</summary>
        public float SmoothRestoreSpeed = 2;

        /// <summary>Vertices that are passed over after each one outside the radius.</summary>
        public uint CalculationAccuracy;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
