/*
 * Smooths rotation samples through a RotateFormula that Setup creates anew. UpdateNew passes
 * usable samples on, Update advances the blend, and the object is turned only with _autoApply.
 * Before Setup there is no formula, so both do nothing.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>A plainer rotation smoother: straight from sample to sample.</summary>
public sealed class SmoothRotation2 : Rotator
{
    private RotateFormula? formula;

    public override void Setup(Transform? transform, Func<float>? time, Action? onMoveStop, bool autoApply)
    {
        base.Setup(transform, time, onMoveStop, autoApply);
        // The blend starts at the object's own rotation, so it does not jump before the first
        // sample.
        formula = new RotateFormula(_deltaTime, transform ? transform.Rotation : Quaternion.Identity);
    }

    public override void UpdateNew(Quaternion rotation, Vector3 angularVelocity)
    {
        // The angular velocity only helps decide whether the sample is usable; the blend does not
        // use it.
        if (IsUsable(rotation, angularVelocity))
        {
            formula?.UpdateNew(rotation);
        }
    }

    public override void Update(float dt)
    {
        if (formula is null)
        {
            return;
        }

        _calculatedRotation = formula.Update(dt);
        if (_autoApply)
        {
            SetRotation(_calculatedRotation);
        }
    }
}
