using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>Shows a mesh at the place of its object.</summary>
public sealed class MeshRenderer : Component
{
    private static readonly List<MeshRenderer> s_all = [];

    private int _listIndex = -1;
    private int _poseVersion = -1;
    private Mesh? _boundsOf;
    private int _boundsVersion = -1;
    private Bounds _bounds;
    private Colour _tint = Colour.White;
    private bool _ownsMesh;
    private int _ownedSlots;

    internal static List<MeshRenderer> All => s_all;

    /// <summary>May be shared by many renderers; see <see cref="OwnMesh"/>.</summary>
    public Mesh? Mesh
    {
        get;
        set
        {
            if (_ownsMesh && !ReferenceEquals(field, value))
            {
                DestroyNow(field);
                _ownsMesh = false;
            }

            field = value;
        }
    }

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

    /// <summary>The sun never shines on it. A shadow map tells that by itself; without one it has to be said.</summary>
    public bool HasRoof { get; set; }

    /// <summary>0 hides the mesh while its object stays active.</summary>
    public int RenderMask { get; set; } = 1;

    /// <summary>Multiplies the mesh's own colours.</summary>
    public Colour Tint
    {
        get => _tint;
        set
        {
            _tint = value;
            LinearTint = Light.Linear(value);
        }
    }

    internal Vector3 LinearTint { get; private set; } = Vector3.One;

    /// <summary>How much sun reaches it beyond the shadow map, 0 to 1; <see cref="SunOnThings"/> sets it.</summary>
    public float SunReach { get; set; } = 1;

    /// <summary>Under which sun, and where it stood, when <see cref="SunReach"/> was worked out.</summary>
    internal int SunNumber { get; set; }

    internal int SunVersion { get; set; }

    internal float SunOverDunes { get; set; } = 1;

    /// <summary>Set by a level-of-detail group that shows another level.</summary>
    public bool IsHiddenByDetail { get; set; }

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

    /// <summary>The box around the mesh, in its own space.</summary>
    public Bounds LocalBounds => Mesh ? Mesh.Bounds : default;

    /// <summary>The box around the mesh in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            Mesh? mesh = Mesh;
            if (!mesh)
            {
                return new Bounds(Transform.Position, default);
            }

            // Reading the pose first: only that brings its version up to date.
            ref readonly Matrix4x4 pose = ref Transform.LocalToWorld;
            if (_poseVersion != Transform.Version || _boundsVersion != mesh.Version || !ReferenceEquals(_boundsOf, mesh))
            {
                _poseVersion = Transform.Version;
                _boundsVersion = mesh.Version;
                _boundsOf = mesh;
                _bounds = mesh.Bounds.Transformed(Matrix4.FromNumerics(pose));
            }

            return _bounds;
        }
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

            foreach (Camera camera in Camera.All)
            {
                if ((camera.LayerMask & (1 << SceneObject.Layer)) != 0 && camera.Frustum.Sees(Bounds))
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
