using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>What belongs to the nearest body at or above its object: colliders and wheels.</summary>
public abstract class BodyPart : Component
{
    private bool _isQueued;

    /// <summary>The body it is part of, or none.</summary>
    public Body? AttachedBody => IsPlaced && !_isQueued ? Owner : FindBody();

    /// <summary>The running body it was placed on.</summary>
    internal Body? Owner { get; private set; }

    /// <summary>Part of the simulation now.</summary>
    internal bool IsPlaced { get; private set; }

    /// <summary>Where the part is on its body, scale included; without a body only its scale.</summary>
    private protected Matrix4x4 PoseOnBody { get; private set; }

    protected sealed override void OnEnabled()
    {
        PhysicsNode.Of(SceneObject).Parts.Add(this);
        QueuePlacement();
    }

    protected sealed override void OnDisabled()
    {
        PhysicsNode.Of(SceneObject).Parts.Remove(this);
        TakeOut();
        OnSwitchedOff();
    }

    protected sealed override void OnParentChanged() => QueuePlacement();

    /// <summary>Puts the part into the simulation anew before the next query or step.</summary>
    internal void QueuePlacement()
    {
        if (IsRunning && !_isQueued)
        {
            _isQueued = true;
            Simulation.ToPlace.Add(this);
        }
    }

    internal void PlaceIfQueued()
    {
        if (!_isQueued)
        {
            return;
        }

        TakeOut();
        if (!IsRunning)
        {
            return;
        }

        Body? body = FindBody();
        Owner = body && body.Rigid is not null ? body : null;
        PoseOnBody = ComputePose();
        IsPlaced = true;
        Place();
    }

    internal void TakeOut()
    {
        _isQueued = false;
        if (IsPlaced)
        {
            Remove();
            IsPlaced = false;
            Owner = null;
        }
    }

    /// <summary>Its object, or one above, moved.</summary>
    internal void FollowNode()
    {
        if (!IsPlaced || _isQueued)
        {
            return;
        }

        Matrix4x4 pose = ComputePose();
        if (!IsClose(pose, PoseOnBody))
        {
            OnReshaped();
            QueuePlacement();
        }
        else if (!Owner)
        {
            MoveTo(Transform.Position, Transform.Rotation);
        }
    }

    private protected abstract void Place();

    private protected abstract void Remove();

    /// <summary>For parts without a body: stand somewhere else.</summary>
    private protected virtual void MoveTo(Vector3 position, Quaternion rotation)
    {
    }

    /// <summary>Size or place on the body changed.</summary>
    private protected virtual void OnReshaped()
    {
    }

    private protected virtual void OnSwitchedOff()
    {
    }

    private Body? FindBody()
    {
        for (Transform? at = SceneObject is null ? null : Transform; at is not null; at = at.Parent)
        {
            Body? body = at.SceneObject.GetComponent<Body>();
            if (body && body.Enabled)
            {
                return body;
            }
        }

        return null;
    }

    /// <summary>Composed from local values, so that it stays the same number to the bit wherever the body drives.</summary>
    private Matrix4x4 ComputePose()
    {
        if (!Owner)
        {
            return Matrix4x4.CreateScale(Transform.LossyScale);
        }

        Transform bodyNode = Owner.Transform;
        Matrix4x4 pose = Matrix4x4.Identity;
        for (Transform at = Transform; !ReferenceEquals(at, bodyNode); at = at.Parent!)
        {
            Matrix4x4 local = Matrix4x4.CreateScale(at.LocalScale) * Matrix4x4.CreateFromQuaternion(at.LocalRotation);
            local.Translation = at.LocalPosition;
            pose *= local;
        }

        return pose * Matrix4x4.CreateScale(bodyNode.Parent is null ? bodyNode.LocalScale : bodyNode.LossyScale);
    }

    private static bool IsClose(in Matrix4x4 a, in Matrix4x4 b)
    {
        if (a == b)
        {
            return true;
        }

        // A scale read off a turned node carries rounding; only a real change is worth a new shape.
        Matrix4x4 gap = a - b;
        const float most = 1e-4f;
        return MathF.Abs(gap.M11) + MathF.Abs(gap.M12) + MathF.Abs(gap.M13) < most
            && MathF.Abs(gap.M21) + MathF.Abs(gap.M22) + MathF.Abs(gap.M23) < most
            && MathF.Abs(gap.M31) + MathF.Abs(gap.M32) + MathF.Abs(gap.M33) < most
            && MathF.Abs(gap.M41) + MathF.Abs(gap.M42) + MathF.Abs(gap.M43) < most;
    }
}
