using System.Numerics;

namespace Tovan.Engine.Picture;

/// <summary>Shows a mesh at the place of its object.</summary>
public sealed class MeshRenderer : Component
{
    private static readonly List<MeshRenderer> s_all = [];

    private int _listIndex = -1;
    private int _poseVersion = -1;
    private Mesh? _boundsOf;
    private int _boundsVersion = -1;
    private Vector3 _low;
    private Vector3 _high;
    private bool _ownsMesh;
    private int _ownedSlots;

    internal static List<MeshRenderer> All => s_all;

    /// <summary>May be shared by many renderers; see <see cref="OwnMesh"/>.</summary>
    public Mesh? Mesh { get; set; }

    /// <summary>One for each part of the mesh; the last serves all further parts. May be shared, see <see cref="OwnMaterial"/>.</summary>
    public Material?[] Materials { get; set; } = [];

    /// <summary>The material of the first slot.</summary>
    [Transient]
    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set
        {
            if (Materials.Length == 0)
            {
                Materials = [value];
            }
            else
            {
                Materials[0] = value;
            }
        }
    }

    public bool CastsShadow { get; set; } = true;

    public bool ReceivesShadow { get; set; } = true;

    /// <summary>0 hides the mesh while its object stays active.</summary>
    public int RenderMask { get; set; } = 1;

    /// <summary>Multiplies the mesh's own colours.</summary>
    public Vector3 Tint { get; set; } = Vector3.One;

    /// <summary>How much sun reaches it beyond the shadow map, 0 to 1; the ground sets it.</summary>
    internal float SunReach { get; set; } = 1;

    internal int SunReachVersion { get; set; } = -1;

    /// <summary>Set by a level-of-detail group that shows another level.</summary>
    internal bool IsHiddenByDetail { get; set; }

    /// <summary>This renderer's own copy of a slot's material, made on the first call.</summary>
    public Material OwnMaterial(int slot = 0)
    {
        Material material = Materials[slot] ?? new Material();
        if ((_ownedSlots & (1 << slot)) == 0)
        {
            _ownedSlots |= 1 << slot;
            material = material.Copy();
            Materials[slot] = material;
        }

        return material;
    }

    /// <summary>This renderer's own copy of the mesh, free to be bent and dented; made on the first call.</summary>
    public Mesh? OwnMesh()
    {
        if (!_ownsMesh && Mesh)
        {
            Mesh = Mesh.Copy();
            _ownsMesh = true;
        }

        return Mesh;
    }

    /// <summary>The box around the mesh in the world.</summary>
    public void GetWorldBox(out Vector3 low, out Vector3 high)
    {
        Mesh? mesh = Mesh;
        if (!mesh)
        {
            low = high = Transform.Position;
            return;
        }

        ref readonly Matrix4x4 pose = ref Transform.LocalToWorld;
        if (_poseVersion != Transform.Version || _boundsVersion != mesh.Version || !ReferenceEquals(_boundsOf, mesh))
        {
            _poseVersion = Transform.Version;
            _boundsVersion = mesh.Version;
            _boundsOf = mesh;
            Vector3 centre = Vector3.Transform(mesh.Centre, pose);
            Vector3 half = (mesh.High - mesh.Low) / 2;
            Vector3 reach = new(
                (MathF.Abs(pose.M11) * half.X) + (MathF.Abs(pose.M21) * half.Y) + (MathF.Abs(pose.M31) * half.Z),
                (MathF.Abs(pose.M12) * half.X) + (MathF.Abs(pose.M22) * half.Y) + (MathF.Abs(pose.M32) * half.Z),
                (MathF.Abs(pose.M13) * half.X) + (MathF.Abs(pose.M23) * half.Y) + (MathF.Abs(pose.M33) * half.Z));
            _low = centre - reach;
            _high = centre + reach;
        }

        low = _low;
        high = _high;
    }

    /// <summary>Whether its box lies in the view of a camera that draws its layer.</summary>
    public bool IsSeen
    {
        get
        {
            if (!IsActiveAndEnabled || RenderMask == 0 || !Mesh)
            {
                return false;
            }

            GetWorldBox(out Vector3 low, out Vector3 high);
            Span<Plane> planes = stackalloc Plane[6];
            foreach (Camera camera in Camera.All)
            {
                camera.FrustumPlanes(planes);
                if ((camera.LayerMask & (1 << SceneObject.Layer)) != 0 && Projections.SeesBox(planes, low, high))
                {
                    return true;
                }
            }

            return false;
        }
    }

    protected override void OnEnabled()
    {
        _listIndex = s_all.Count;
        s_all.Add(this);
    }

    protected override void OnDisabled()
    {
        // SPEED: the last one takes the free place; the order does not matter, drawing sorts.
        MeshRenderer last = s_all[^1];
        s_all[_listIndex] = last;
        last._listIndex = _listIndex;
        s_all.RemoveAt(s_all.Count - 1);
        _listIndex = -1;
    }

    protected override void OnDestroyed()
    {
        if (_ownsMesh && Mesh)
        {
            DestroyNow(Mesh);
        }
    }
}
