using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>A part that a hit pushes out of its place.</summary>
public class MoveableDO : DamageableObject
{
    /// <summary>Where a repair puts it, in its parent's space.</summary>
    public Vector3 InitialPos { get; private set; }

    public void SetMoveableInitialPos(Vector3 pos) => InitialPos = pos;

    public virtual void MoveObject(Vector3 damageVelocity) => Transform.LocalPosition += damageVelocity;

    /// <summary>Back in its place and as good as new.</summary>
    public override void RestoreObject()
    {
        base.RestoreObject();
        Transform.LocalPosition = InitialPos;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        InitialPos = Transform.LocalPosition;
    }
}
