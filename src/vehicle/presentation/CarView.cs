using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>What one model looks like. It is lent to one car at a time and follows it.</summary>
public class CarView : Component
{
    /// <summary>Share of the way to its place that a wheel makes in a sixtieth of a second.</summary>
    private const float WheelEase = 0.3f;

    public Mesh? ColliderMesh;
    public Mesh? ColliderMesh_LOD1;
    public Mesh? ColliderMesh_LOD2;
    public Mesh? ColliderMesh_LOD3;
    public MeshRenderer? MainMeshRenderer;
    public MeshRenderer[] MeshRenderers = [];
    public MeshRenderer? LightRenderer;
    public Transform? SteeringWheel;
    public Transform? FL_WheelView;
    public Transform? FL_WheelHubView;
    public Transform? FR_WheelView;
    public Transform? FR_WheelHubView;
    public Transform? BL_WheelView;
    public Transform? BL_WheelHubView;
    public Transform? BR_WheelView;
    public Transform? BR_WheelHubView;
    public SceneObject[] StaticViews = [];
    public CarSFX? CarSFX;
    public CarVFX? CarVFX;
    public DecalShadow? DecalShadow;

    /// <summary>What lies below these never dents.</summary>
    public List<Transform> IgnoreFindInChildsMeshes = [];

    private const float GhostSeconds = 1;

    private static readonly int _lightSwitcher = Material.PropertyId("_LightSwitcher");

    private Vector3? _offsetPos;
    private Quaternion? _offsetRot;
    private float _timeElapsed;

    /// <summary>The car it serves.</summary>
    [Transient]
    public ICar? Car { get; set; }

    /// <summary>The model, and the pool it returns to.</summary>
    public int CarId { get; set; }

    [Transient]
    public bool Active { get; set; }

    public Action? OnNoCarUse { get; set; }

    public bool IsBrakeLightOn { get; private set; }

    public virtual void SyncTransform(Vector3 pos, Quaternion rot) =>
        Transform.SetPose(pos + (_offsetPos ?? default), _offsetRot is { } turn ? rot * turn : rot);

    /// <summary>Told when all parts have the meshes of a new level of detail.</summary>
    [Transient]
    public Action? OnFinishLoadLOD
    {
        get => GetComponent<DistanceCarLODGroupRuntime>()?.OnFinishLoadLOD;
        set
        {
            if (GetComponent<DistanceCarLODGroupRuntime>() is { } levels)
            {
                levels.OnFinishLoadLOD = value;
            }
        }
    }

    /// <summary>The local player's own car has levels of detail of its own.</summary>
    public void SetSelf(bool isSelf)
    {
        if (GetComponent<DistanceCarLODGroupRuntime>() is { } levels)
        {
            levels.IsSelf = isSelf;
        }
    }

    /// <summary>Its driver was seen there in another car: this one is there at once, and does not come out of the horizon.</summary>
    public void TakePlace()
    {
        if (GetComponent<DistanceCarLODGroupRuntime>() is { } levels)
        {
            levels.LastPlace = new Vector3(float.NaN);
        }
    }

    /// <summary>0 is the finest.</summary>
    public void SetLOD(int lod) => GetComponent<DistanceCarLODGroupRuntime>()?.UpdateState(lod);

    public void SetTransformOffset(Vector3? offsetPos, Quaternion? offsetRot) => (_offsetPos, _offsetRot) = (offsetPos, offsetRot);

    public void SyncSteeringWheel(Quaternion rot)
    {
        if (SteeringWheel)
        {
            SteeringWheel.LocalRotation = rot;
        }
    }

    public void SyncFLWheel(Vector3 pos, Quaternion rot, (float, float) travel) => Ease(FL_WheelView, pos, rot);

    public void SyncFRWheel(Vector3 pos, Quaternion rot, (float, float) travel) => Ease(FR_WheelView, pos, rot);

    public void SyncBLWheel(Vector3 pos, Quaternion rot, (float, float) travel) => Ease(BL_WheelView, pos, rot);

    public void SyncBRWheel(Vector3 pos, Quaternion rot, (float, float) travel) => Ease(BR_WheelView, pos, rot);

    public void SyncFLWheelHub(Vector3 pos, Quaternion rot) => Ease(FL_WheelHubView, pos, rot);

    public void SyncFRWheelHub(Vector3 pos, Quaternion rot) => Ease(FR_WheelHubView, pos, rot);

    public void SyncBLWheelHub(Vector3 pos, Quaternion rot) => Ease(BL_WheelHubView, pos, rot);

    public void SyncBRWheelHub(Vector3 pos, Quaternion rot) => Ease(BR_WheelHubView, pos, rot);

    /// <summary>Panels that hang loose or lie about; they go with the view.</summary>
    internal List<DetachableObject> LostParts { get; } = [];

    /// <param name="isBeforeLens">The player's eye is on the bonnet.</param>
    public void ShowHangingParts(bool isBeforeLens)
    {
        foreach (DetachableObject part in LostParts)
        {
            if (part)
            {
                part.IsBeforeLens = isBeforeLens && part is { IsLoose: true, IsDetached: false };
            }
        }
    }

    public virtual void SwitchBrakeLight(bool active)
    {
        if (active == IsBrakeLightOn)
        {
            return;
        }

        IsBrakeLightOn = active;
        if (LightRenderer)
        {
            Material lamps = LightRenderer.OwnMaterial();
            Vector4 switcher = lamps.GetVector(_lightSwitcher);
            lamps.SetVector(_lightSwitcher, switcher with { X = active ? 0 : 1, Y = active ? 1 : 0 });
        }
    }

    public virtual void Activate(ICar vehicle)
    {
        Active = true;
        Show(true);
        ShowFinest();
        if (CarVFX)
        {
            CarVFX.SceneObject.SetActive(true);
            CarVFX.Initialize(vehicle);
        }

        if (DecalShadow)
        {
            DecalShadow.Activate(MeshRenderers);
        }
    }

    public virtual void Deactivate()
    {
        Active = false;
        Show(false);
        if (CarVFX)
        {
            CarVFX.UnInitialize();
            CarVFX.SceneObject.SetActive(false);
        }

        if (DecalShadow)
        {
            DecalShadow.Deactivate();
        }
    }

    /// <summary>It belongs to no car any more, and stands there as near and fine as the player's own until it is released.</summary>
    public void Park()
    {
        Active = false;
        SetSelf(true);

        // The dust that it has just raised would hide it at once.
        ParticleEmitter.KeepInSight = Transform;
    }

    public virtual void ForceUpdateShadow()
    {
        if (DecalShadow)
        {
            DecalShadow.ReBake();
        }
    }

    protected override void OnStarted() => ShowFinest();

    /// <summary>A view that is shown for no car goes back to its pool. Not at once: one that is destroyed with its car outlives it by a moment.</summary>
    protected override void OnLateFrame()
    {
        _timeElapsed = Active && !Car.IsAlive() ? _timeElapsed + Clock.DeltaTime : 0;
        if (_timeElapsed > GhostSeconds)
        {
            _timeElapsed = 0;
            Kernel.Log.Error("检测到幽灵CarView CarId={0}，手动回收到池中", CarId);
            OnNoCarUse?.Invoke();
        }
    }

    protected override void OnDestroyed()
    {
        foreach (DetachableObject part in LostParts)
        {
            if (part)
            {
                Destroy(part.SceneObject);
            }
        }
    }

    /// <summary>Where nobody chooses by the distance, as in the hall, cars are looked at from near.</summary>
    private void ShowFinest()
    {
        if (DistanceCarLODGroupManager.Instance is null)
        {
            SetLOD(0);
        }
    }

    private static void Ease(Transform? part, Vector3 pos, Quaternion rot)
    {
        if (part)
        {
            part.LocalPosition = Vector3.Lerp(part.LocalPosition, pos, 1 - MathF.Pow(1 - WheelEase, Clock.DeltaTime * 60));
            part.LocalRotation = rot;
        }
    }

    /// <summary>What has broken away stays away.</summary>
    private static void Show(MeshRenderer part, bool isShown) => part.Enabled = isShown && part.GetComponent<GlassDO>() is not { IsGone: true };

    private void Show(bool isShown)
    {
        foreach (MeshRenderer part in MeshRenderers)
        {
            Show(part, isShown);
        }

        if (LightRenderer)
        {
            Show(LightRenderer, isShown);
        }

        if (GetComponent<GroundShade>() is { } shade)
        {
            shade.Enabled = isShown;
        }

        foreach (Transform? part in (ReadOnlySpan<Transform?>)[SteeringWheel, FL_WheelView, FR_WheelView, BL_WheelView, BR_WheelView, FL_WheelHubView, FR_WheelHubView, BL_WheelHubView, BR_WheelHubView])
        {
            if (part)
            {
                part.SceneObject.SetActive(isShown);
            }
        }

        foreach (SceneObject part in StaticViews)
        {
            part.SetActive(isShown);
        }
    }
}
