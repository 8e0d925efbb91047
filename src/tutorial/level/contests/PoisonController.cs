using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial;

/// <summary>The storm of the lessons: a circle that moves and shrinks, and hurts whoever is outside.</summary>
public sealed class PoisonController : Component, IStageController
{
    public CirclePoisonView? poisonView;

    private Vector3 _originCenter;
    private Vector3 _targetCenter;
    private float _originRadius;
    private float _targetRadius;
    private float _duration = 1;
    private float _durationElapsed;
    private float _damagePerSecond;

    /// <summary>Its middle and radius now, in each frame.</summary>
    public event Action<Vector3, float>? OnStep;

    public event Action<Vector3, float>? OnEnable;

    public event Action? OnDisable;

    [Transient]
    public bool IsPlaying { get; private set; }

    [Transient]
    public List<ICarPlayer>? Targets { get; private set; }

    public float StartRadius => _originRadius;

    public float EndRadius => _targetRadius;

    public Vector3 StartPos => _originCenter;

    public Vector3 EndPos => _targetCenter;

    /// <summary>Beyond 1 the circle stays as it is.</summary>
    public float Progress => _durationElapsed / _duration;

    private Vector3 Centre => Vector3.Lerp(_originCenter, _targetCenter, Progress.Clamp());

    private float Radius => _originRadius + ((_targetRadius - _originRadius) * Progress.Clamp());

    /// <param name="duration">Seconds until it is as small as it gets.</param>
    public void Enable(List<ICarPlayer> targets, Vector3 center, Vector3 targetCenter, float radius, float targetRadius, float duration, float damagePerSecond)
    {
        VisualEffect.PoisonCircle.Enable();
        Targets = targets;
        IsPlaying = true;
        (_originCenter, _targetCenter, _originRadius, _targetRadius) = (center, targetCenter, radius, targetRadius);
        (_duration, _damagePerSecond, _durationElapsed) = (MathF.Max(duration, 0.001f), damagePerSecond, 0);
        if (poisonView)
        {
            poisonView.Show();
            poisonView.SetCenter(center);
            poisonView.SetRadius(radius);
        }

        OnEnable?.Invoke(center, radius);
    }

    public void Tick(float dt)
    {
        if (!IsPlaying)
        {
            return;
        }

        _durationElapsed += dt;
        (Vector3 centre, float radius) = (Centre, Radius);
        for (int i = 0; i < Targets!.Count; i++)
        {
            if (NeedTakingDamage(Targets[i], radius))
            {
                Targets[i].TakeDamage(_damagePerSecond * dt);

                // Who has no health left ends the lesson, and the storm with it.
                if (!IsPlaying)
                {
                    return;
                }
            }
        }

        if (poisonView)
        {
            poisonView.SetRadius(radius);
            poisonView.SetCenter(centre);
        }

        VisualEffect.PoisonCircle.Update(1, centre.X, centre.Z, radius);
        OnStep?.Invoke(centre, radius);
    }

    public bool NeedTakingDamage(ICarPlayer carPlayer, float radius) => Vectors.Flat(carPlayer.position - Centre).Length() > radius;

    public void Disable()
    {
        IsPlaying = false;
        Targets = null;
        VisualEffect.PoisonCircle.Disable();
        VisualEffect.PoisonCircle.ColorAdjust(false);
        AudioEffect.PoisonCircle.Disable();
        poisonView.OrNone()?.SceneObject.SetActive(false);
        OnDisable?.Invoke();
    }
}
