using System.Numerics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <content>How heavy a body is, and where its weight sits.</content>
public sealed partial class Body
{
    private Vector3 _givenCentreOfMass;
    private JSymmetricMatrix _inertiaPerMass;
    private bool _isMassStale = true;

    // Some collider has given the body its inertia. From the first step on, further ones add nothing to it.
    private bool _hasWeight;
    private bool _isWeightSettled;

    /// <summary>Kilograms.</summary>
    public float Mass
    {
        get;
        set
        {
            if (field != value && !NumberGuard.Refuses(value, "mass", this))
            {
                field = MathF.Max(value, 0.001f);
                ApplyMass();
            }
        }
    }
    = 1;

    /// <summary>In the object's own axes, without its scale. Setting it switches <see cref="AutomaticCentreOfMass"/> off.</summary>
    public Vector3 CentreOfMass
    {
        get
        {
            Simulation.Sync();
            RefreshMass();
            return Rigid is null ? _givenCentreOfMass : CentreOfMassInUse;
        }

        set
        {
            if (!NumberGuard.Refuses(value, "centre of mass", this))
            {
                AutomaticCentreOfMass = false;
                _givenCentreOfMass = value;
                ShiftTo(value);
            }
        }
    }

    /// <summary>Takes the centre of mass from the colliders. Declared after <see cref="CentreOfMass"/>, so that clones end up with the right one.</summary>
    public bool AutomaticCentreOfMass
    {
        get;
        set
        {
            field = value;
            MarkMassChanged();
        }
    }
    = true;

    public Vector3 WorldCentreOfMass => Position + Vector3.Transform(CentreOfMass, Rotation);

    internal Vector3 CentreOfMassInUse { get; private set; }

    /// <summary>Takes inertia, and an automatic centre of mass, from the colliders that are on now. Colliders added later change neither.</summary>
    public void ResetInertia()
    {
        Simulation.Sync();
        foreach (Collider collider in Colliders)
        {
            collider.WeighsFor = collider.IsTrigger ? null : this;
        }

        _isMassStale = true;
        SettleWeight();
    }

    /// <summary>The solid colliders of its first step give the body its weight; later ones ride along.</summary>
    internal void OnSolidAdded(Collider collider)
    {
        if (!_isWeightSettled)
        {
            collider.WeighsFor = this;
        }

        _isMassStale |= ReferenceEquals(collider.WeighsFor, this);
    }

    internal void MarkMassChanged() => _isMassStale = true;

    private void SettleWeight()
    {
        RefreshMass();
        _isWeightSettled = _hasWeight;
    }

    private void RefreshMass()
    {
        if (!_isMassStale || Rigid is null)
        {
            return;
        }

        _isMassStale = false;
        JSymmetricMatrix inertia = default;
        JVector centre = default;
        float mass = 0;
        foreach (Collider collider in Colliders)
        {
            if (ReferenceEquals(collider.WeighsFor, this) && collider.Shape is { } shape)
            {
                shape.CalculateMassInertia(out JSymmetricMatrix part, out JVector partCentre, out float partMass);
                inertia += part;
                centre += partCentre * partMass;
                mass += partMass;
            }
        }

        if (mass <= 0)
        {
            // While its colliders are off, a body keeps the inertia they gave it. Before there was any, it is a ball of half a metre.
            if (!_hasWeight)
            {
                const float ball = 0.1f;
                _inertiaPerMass = new JSymmetricMatrix(ball, 0, 0, ball, 0, ball);
                ApplyMass();
            }

            return;
        }

        _hasWeight = true;
        centre *= 1 / mass;
        JVector c = centre;

        // Shapes tell their inertia about the solver's origin; the body turns about the centre of its material.
        JSymmetricMatrix shift = new((c.Y * c.Y) + (c.Z * c.Z), -c.X * c.Y, -c.X * c.Z, (c.X * c.X) + (c.Z * c.Z), -c.Y * c.Z, (c.X * c.X) + (c.Y * c.Y));
        _inertiaPerMass = (inertia * (1 / mass)) - shift;
        ApplyMass();
        if (AutomaticCentreOfMass)
        {
            ShiftTo(CentreOfMassInUse + centre.ToWorld());
        }
    }

    private void ApplyMass()
    {
        _areLoadsStale = true;
        if (Rigid is not null && _inertiaPerMass.M11 > 0)
        {
            Rigid.SetMassInertia(_inertiaPerMass * Mass, Mass, false);
        }
    }

    private void ShiftTo(Vector3 centreOfMass)
    {
        _areLoadsStale = true;
        if (Rigid is null || centreOfMass == CentreOfMassInUse)
        {
            return;
        }

        CentreOfMassInUse = centreOfMass;
        foreach (Collider collider in Colliders)
        {
            collider.Shape?.ShiftBy(centreOfMass);
            collider.SkirtShape?.ShiftBy(centreOfMass);
        }

        PlaceRigid();
    }
}
