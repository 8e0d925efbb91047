using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine;

/// <summary>Where an object is, how it is turned and scaled, and its place in the tree.</summary>
public class Transform : Component
{
    private readonly List<Transform> _children = [];
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Transform? _parent;

    // The world pose is computed on the first read after a change.
    private bool _isStale = true;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private Quaternion _worldRotation = Quaternion.Identity;

    /// <summary>Rises whenever the world pose may have changed since it was last read: compare to see whether a node moved.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>Follows the node with bodies and colliders. None on most objects.</summary>
    public IPoseListener? PoseListener { get; set; }

    public Transform? Parent
    {
        get => _parent;
        set => SetParent(value);
    }

    public Transform Root => _parent is null ? this : _parent.Root;

    /// <summary>Children that still stand there, dying ones included.</summary>
    public int ChildCount => _children.Count;

    /// <summary>Children without those marked to be destroyed in this frame.</summary>
    public int LivingChildCount
    {
        get
        {
            int count = 0;
            foreach (Transform child in _children)
            {
                count += child.SceneObject.IsDying ? 0 : 1;
            }

            return count;
        }
    }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            if (_localPosition != value)
            {
                _localPosition = value;
                MarkStale();
                OnLocalPoseSet();
            }
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            Quaternion rotation = Rotations.Normalise(value);
            if (_localRotation != rotation)
            {
                _localRotation = rotation;
                MarkStale();
                OnLocalPoseSet();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale != value)
            {
                _localScale = value;
                MarkStale();
                OnLocalPoseSet();
            }
        }
    }

    /// <summary>Degrees, read back in 0..360.</summary>
    public Vector3 LocalEulerAngles
    {
        get => Rotations.ToEuler(_localRotation);
        set => LocalRotation = Rotations.FromEuler(value);
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return _localToWorld.Translation;
        }
        set => LocalPosition = _parent is null ? value : _parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return _worldRotation;
        }
        set => LocalRotation = _parent is null ? value : Quaternion.Inverse(_parent.Rotation) * value;
    }

    /// <summary>Degrees, read back in 0..360.</summary>
    public Vector3 EulerAngles
    {
        get => Rotations.ToEuler(Rotation);
        set => Rotation = Rotations.FromEuler(value);
    }

    /// <summary>The scale in the world as far as three numbers can tell it.</summary>
    public Vector3 LossyScale
    {
        get
        {
            Refresh();
            Matrix4x4 unturned = _localToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(_worldRotation));
            return new Vector3(unturned.M11, unturned.M22, unturned.M33);
        }
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Rotations.LookRotation(value, Vector3.UnitY);
    }

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    /// <summary>For .NET's row vectors: point * matrix.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            Refresh();
            return ref _localToWorld;
        }
    }

    public int SiblingIndex
    {
        get => _parent is null ? SceneObject.Scene?.IndexOfRoot(SceneObject) ?? 0 : _parent._children.IndexOf(this);
        set
        {
            if (_parent is not null)
            {
                _parent._children.Remove(this);
                _parent._children.Insert(Math.Clamp(value, 0, _parent._children.Count), this);
                _parent.TellChildrenChanged();
            }
            else
            {
                SceneObject.Scene?.MoveRoot(SceneObject, value);
            }
        }
    }

    public Transform GetChild(int index) => _children[index];

    /// <summary>Puts the node under another one, or with null to the root of its scene. The world pose stays unless told otherwise.</summary>
    public void SetParent(Transform? parent, bool keepWorldPose = true)
    {
        Transform? newParent = parent ? parent : null;
        if (ReferenceEquals(newParent, _parent))
        {
            return;
        }

        if (newParent is not null && newParent.IsChildOf(this))
        {
            Log.Error($"'{Name}' cannot be put below itself.", this);
            return;
        }

        if (keepWorldPose)
        {
            SetLocalFromWorld(newParent, this);
        }

        Scene? sceneOfRoot = SceneObject.Scene;
        Transform? oldParent = _parent;
        oldParent?._children.Remove(this);
        _parent = newParent;
        newParent?._children.Add(this);
        SceneObject.SyncSceneRoot(sceneOfRoot);
        MarkStale();
        OnParentSet(keepsLocalPose: keepWorldPose);
        oldParent?.TellChildrenChanged();
        newParent?.TellChildrenChanged();
        SceneObject.RefreshActive();
        TellParentChanged();
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>True for the node itself as well.</summary>
    public bool IsChildOf(Transform ancestor)
    {
        for (Transform? at = this; at is not null; at = at._parent)
        {
            if (ReferenceEquals(at, ancestor))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>A direct child by name, or by a path such as "a/b" or "../COL". Finds inactive ones too.</summary>
    public Transform? Find(string path)
    {
        Transform? at = this;
        foreach (Range part in path.AsSpan().Split('/'))
        {
            ReadOnlySpan<char> name = path.AsSpan()[part];
            at = name is ".." ? at._parent : name.Length == 0 ? at : at.DirectChild(name);
            if (at is null)
            {
                return null;
            }
        }

        return at;
    }

    /// <summary>Searches the whole subtree, depth first, this node left out.</summary>
    public Transform? FindDeep(string name)
    {
        foreach (Transform child in _children)
        {
            if (child.Name == name)
            {
                return child;
            }

            if (child.FindDeep(name) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        LocalPosition = position;
        LocalRotation = rotation;
    }

    public void Translate(Vector3 by, bool inWorld = false) => Position += inWorld ? by : Vector3.Transform(by, Rotation);

    /// <summary>Turns by Euler angles in degrees, about the own axes or the world's.</summary>
    public void Rotate(Vector3 degrees, bool inWorld = false)
    {
        Quaternion turn = Rotations.FromEuler(degrees);
        Rotation = inWorld ? turn * Rotation : Rotation * turn;
    }

    public void LookAt(Vector3 point, Vector3? up = null) => Rotation = Rotations.LookRotation(point - Position, up ?? Vector3.UnitY);

    public Vector3 TransformPoint(Vector3 point) => Vector3.Transform(point, LocalToWorld);

    /// <summary>With scale, without position.</summary>
    public Vector3 TransformVector(Vector3 vector) => Vector3.TransformNormal(vector, LocalToWorld);

    /// <summary>Rotation only: the length stays.</summary>
    public Vector3 TransformDirection(Vector3 direction) => Vector3.Transform(direction, Rotation);

    /// <summary>A scale of zero gives zero on that axis: nothing that is hidden by its scale may fail here.</summary>
    public Vector3 InverseTransformPoint(Vector3 point)
    {
        Vector3 below = _parent is null ? point : _parent.InverseTransformPoint(point);
        return Unscale(Vector3.Transform(below - _localPosition, Quaternion.Conjugate(_localRotation)));
    }

    public Vector3 InverseTransformVector(Vector3 vector)
    {
        Vector3 below = _parent is null ? vector : _parent.InverseTransformVector(vector);
        return Unscale(Vector3.Transform(below, Quaternion.Conjugate(_localRotation)));
    }

    public Vector3 InverseTransformDirection(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(Rotation));

    /// <summary>Direct children in order; a plain loop over <see cref="GetChild"/> does the same without a copy.</summary>
    public Transform[] CopyChildren() => [.. _children];

    /// <summary>A transform of the same kind for a new child or a clone.</summary>
    protected internal virtual Transform CreateSame() => new();

    /// <summary>For rectangles: somebody moved, turned or scaled the node directly.</summary>
    protected virtual void OnLocalPoseSet()
    {
    }

    /// <summary>For rectangles: anchors now refer to another parent. Either the local pose holds, or the place by the anchors.</summary>
    protected virtual void OnParentSet(bool keepsLocalPose)
    {
    }

    /// <summary>For rectangles: what a clone takes over beside the local pose.</summary>
    protected internal virtual void CopyLocal(Transform from)
    {
        _localPosition = from._localPosition;
        _localRotation = from._localRotation;
        _localScale = from._localScale;
        MarkStale();
    }

    internal void SetLocalFromWorld(Transform? parent, Transform pose)
    {
        Vector3 scale = pose.LossyScale;
        SetLocalFromWorld(parent, pose.Position, pose.Rotation);
        Vector3 parentScale = parent?.LossyScale ?? Vector3.One;
        Vector3 own = pose._localScale;
        LocalScale = new Vector3(Share(scale.X, parentScale.X, own.X), Share(scale.Y, parentScale.Y, own.Y), Share(scale.Z, parentScale.Z, own.Z));

        // A parent hidden by its scale tells nothing: what moves in or out of it must be seen again later.
        static float Share(float world, float ofParent, float own) => world == 0 || ofParent == 0 ? own : world / ofParent;
    }

    internal void SetLocalFromWorld(Transform? parent, Vector3 position, Quaternion rotation)
    {
        LocalPosition = parent is null ? position : parent.InverseTransformPoint(position);
        LocalRotation = parent is null ? rotation : Quaternion.Inverse(parent.Rotation) * rotation;
    }

    /// <summary>Links a node built outside the world, without callbacks.</summary>
    internal void Place(Transform parent)
    {
        _parent = parent;
        parent._children.Add(this);
        MarkStale();
        OnParentSet(keepsLocalPose: false);
        if (parent.SceneObject.ActiveInHierarchy)
        {
            parent.TellChildrenChanged();
        }
    }

    internal void RemoveChild(Transform child)
    {
        _children.Remove(child);
        TellChildrenChanged();
    }

    /// <summary>Takes the place of another transform of the same object.</summary>
    internal void TakeOver(Transform old)
    {
        _localPosition = old._localPosition;
        _localRotation = old._localRotation;
        _localScale = old._localScale;
        _parent = old._parent;
        if (_parent is not null)
        {
            _parent._children[_parent._children.IndexOf(old)] = this;
        }

        foreach (Transform child in old._children)
        {
            child._parent = this;
            _children.Add(child);
        }

        _isStale = false;
        MarkStale();
        OnParentSet(keepsLocalPose: true);
    }

    private protected void MarkStale()
    {
        if (_isStale)
        {
            // Whoever is stale already told its children, and nobody has read a pose below it since.
            return;
        }

        _isStale = true;
        Version++;
        PoseListener?.OnPoseStale();
        foreach (Transform child in _children)
        {
            child.MarkStale();
        }
    }

    private void Refresh()
    {
        if (!_isStale)
        {
            return;
        }

        // SPEED: composed by hand; three matrix products per moved node would cost twice as much.
        Matrix4x4 local = Matrix4x4.CreateFromQuaternion(_localRotation);
        local.M11 *= _localScale.X;
        local.M12 *= _localScale.X;
        local.M13 *= _localScale.X;
        local.M21 *= _localScale.Y;
        local.M22 *= _localScale.Y;
        local.M23 *= _localScale.Y;
        local.M31 *= _localScale.Z;
        local.M32 *= _localScale.Z;
        local.M33 *= _localScale.Z;
        local.Translation = _localPosition;
        if (_parent is null)
        {
            _localToWorld = local;
            _worldRotation = _localRotation;
        }
        else
        {
            _parent.Refresh();
            _localToWorld = local * _parent._localToWorld;
            _worldRotation = _parent._worldRotation * _localRotation;
        }

        _isStale = false;
    }

    private Transform? DirectChild(ReadOnlySpan<char> name)
    {
        foreach (Transform child in _children)
        {
            if (name.SequenceEqual(child.Name))
            {
                return child;
            }
        }

        return null;
    }

    private Vector3 Unscale(Vector3 value) =>
        new(Divide(value.X, _localScale.X), Divide(value.Y, _localScale.Y), Divide(value.Z, _localScale.Z));

    private static float Divide(float value, float scale) => scale == 0 ? 0 : value / scale;

    private void TellChildrenChanged() => TellComponents(static c => c.Class.HasChildrenChanged, static c => c.CallChildrenChanged());

    private void TellParentChanged()
    {
        TellComponents(static c => c.Class.HasParentChanged, static c => c.CallParentChanged());

        // By index: a callback may take children away.
        for (int i = 0; i < _children.Count; i++)
        {
            _children[i].TellParentChanged();
        }
    }

    private void TellComponents(Func<Component, bool> wants, Action<Component> call)
    {
        IReadOnlyList<Component> components = SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (wants(components[i]) && !components[i].IsDestroyed)
            {
                Guard.Run(components[i], call);
            }
        }
    }
}
