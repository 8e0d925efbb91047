using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>The tyre that is seen, and how it breaks.</content>
public sealed partial class Wheel
{
    /// <summary>Degrees a second for each revolution a minute.</summary>
    private const float SpinPerRpm = 6;

    /// <summary>Share of the way to its place that a tyre of the wheel's own makes in a sixtieth of a second.</summary>
    private const float ViewEase = 0.3f;

    /// <summary>A tyre of the car's own. With a bound view it stays empty, and the callbacks below move the view's.</summary>
    public Transform? WheelView;

    /// <summary>Follows springs and steering but does not spin.</summary>
    public Transform? WheelHub;

    /// <summary>Degrees that the tyre leans at full travel.</summary>
    public float MaxSuspensionWheelAngle;

    /// <summary>A rigid axle: both tyres lean alike.</summary>
    public bool DependentSuspension;

    /// <summary>Degrees that a hit as large as the wheel's health bends it.</summary>
    public float MaxVisualDamageAngle = 5;

    /// <summary>Metres that hits push a wheel up into the body. Farther, the car would lie on its nose and drive under taller ones.</summary>
    private const float HighestBend = 0.05f;

    private Transform[] _bent = [];
    private Quaternion[] _straight = [];
    private Transform? _viewParent;
    private float _angle;

    /// <summary>Local place, turn, and travel with the height of the spring's top.</summary>
    public Action<Vector3, Quaternion, (float, float)>? OnWheelViewUpdate { get; set; }

    public Action<Vector3, Quaternion>? OnWheelHubViewUpdate { get; set; }

    public Func<Transform?>? WheelViewGetter { get; set; }

    public Transform? WheelViewTrans => WheelView;

    public void SetWheelView(Transform? view)
    {
        WheelView = view ? view : null;
        _viewParent = WheelView?.Parent;
        _bent = new Transform[WheelView?.ChildCount ?? 0];
        _straight = new Quaternion[_bent.Length];
        for (int i = 0; i < _bent.Length; i++)
        {
            _bent[i] = WheelView!.GetChild(i);
            _straight[i] = _bent[i].LocalRotation;
        }
    }

    public void SetWheelHubView(Transform? view) => WheelHub = view;

    public override void SetDamage(float damage)
    {
        base.SetDamage(damage);
        float share = InitHealth > 0 ? GetClampedDamage(damage) / InitHealth : 0;
        Quaternion bend = Rotations.AngleAxis(MaxVisualDamageAngle * share, Vector3.UnitY);
        foreach (Transform part in _bent)
        {
            part.LocalRotation *= bend;
        }
    }

    public override void MoveObject(Vector3 damageVelocity)
    {
        base.MoveObject(damageVelocity);
        Vector3 place = Transform.LocalPosition;
        Transform.LocalPosition = place with { Y = MathF.Min(place.Y, InitialPos.Y + HighestBend) };
    }

    /// <summary>The tyre comes off and rolls away.</summary>
    public override void DoDeath()
    {
        base.DoDeath();
        CurrentForwardSlip = CurrentSidewaysSlip = SlipNormalized = 0;
        _hit = default;
        Enabled = false;
        TyreCollider.Enabled = false;
        if (!WheelView)
        {
            return;
        }

        WheelView.SetParent(null);
        if (WheelView.SceneObject.GetComponentInChildren<MeshCollider>(includeInactive: true) is { } hull)
        {
            hull.Enabled = true;
        }

        WheelView.SceneObject.AddComponent<Body>().Mass = TyreCollider.Mass;
    }

    public override void RestoreObject()
    {
        base.RestoreObject();
        for (int i = 0; i < _bent.Length; i++)
        {
            _bent[i].LocalRotation = _straight[i];
        }

        Enabled = true;
        TyreCollider.Enabled = true;
        if (!WheelView || _viewParent is not { } parent || !parent || WheelView.Parent == parent)
        {
            return;
        }

        WheelView.SetParent(parent);
        if (WheelView.SceneObject.GetComponentInChildren<MeshCollider>(includeInactive: true) is { } hull)
        {
            hull.Enabled = false;
        }

        Destroy(WheelView.SceneObject.GetComponent<Body>());
    }

    protected override void OnLateFrame()
    {
        _angle = MathEx.Repeat(_angle + (RPM * Clock.DeltaTime * SpinPerRpm), 360);
        Quaternion hub = Rotations.AngleAxis(LeanAngle(), Vector3.UnitZ) * Rotations.AngleAxis(TyreCollider.SteerAngle, Vector3.UnitY);
        Quaternion tyre = hub * Rotations.AngleAxis(_angle, Vector3.UnitX);
        if (WheelView)
        {
            Vector3 place = Vector3.Lerp(WheelView.LocalPosition, LocalPosition, 1 - MathF.Pow(1 - ViewEase, Clock.DeltaTime * 60));
            WheelView.LocalPosition = place;
            WheelView.LocalRotation = tyre;
            if (WheelHub)
            {
                WheelHub.LocalPosition = place;
                WheelHub.LocalRotation = hub;
            }
        }

        OnWheelViewUpdate?.Invoke(LocalPosition, tyre, (TyreCollider.SuspensionDistance, TyreCollider.Centre.Y));
        OnWheelHubViewUpdate?.Invoke(LocalPosition, hub);
    }

    private float LeanAngle()
    {
        bool isLeft = Transform.LocalPosition.X < 0;
        if (!DependentSuspension || AntiRollWheel is not { } partner || !partner)
        {
            return (SuspensionPos - 0.5f) * (isLeft ? -MaxSuspensionWheelAngle : MaxSuspensionWheelAngle);
        }

        float tilt = (SuspensionPos - partner.SuspensionPos) / 2;
        return MaxSuspensionWheelAngle * (Transform.LocalPosition.X < partner.Transform.LocalPosition.X ? -tilt : tilt);
    }
}
