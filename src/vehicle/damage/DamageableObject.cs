using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A part of a car with a health of its own.</summary>
public class DamageableObject : Component
{
    /// <summary>Below 0 after a hit that was larger than what was left.</summary>
    public float Health = 100;

    /// <summary>The most that one hit can do.</summary>
    public float MaxDamage = float.PositiveInfinity;

    private Vector3? _localCenterPoint;

    /// <summary>With the change: negative for damage.</summary>
    public event Action<float>? OnChangeHealthAction;

    public event Action? OnDeathAction;

    public bool Initialized { get; private set; }

    public float InitHealth { get; private set; }

    /// <summary>0 to 1.</summary>
    public float HealthPercent { get; private set; }

    public bool IsDead => Health <= 0;

    /// <summary>The middle of the part's mesh, in its own space.</summary>
    public Vector3 LocalCenterPoint => _localCenterPoint ??= CalculateLocalCenterPoint();

    public virtual void InitDamageObject()
    {
        if (!Initialized)
        {
            Initialized = true;
            InitHealth = Health;
            HealthPercent = 1;
        }
    }

    public float GetClampedDamage(float damage) => damage.Clamp(0, MaxDamage);

    public virtual void SetDamage(float damage)
    {
        damage = GetClampedDamage(damage);
        if (IsDead)
        {
            return;
        }

        Health -= damage;
        HealthPercent = InitHealth > 0 ? (Health / InitHealth).Clamp() : 0;
        OnChangeHealthAction?.Invoke(-damage);
        if (IsDead)
        {
            Death();
        }
    }

    public void Kill()
    {
        if (!IsDead)
        {
            float lost = Health;
            Health = HealthPercent = 0;
            OnChangeHealthAction?.Invoke(-lost);
            Death();
        }
    }

    public void Death()
    {
        OnDeathAction?.Invoke();
        DoDeath();
    }

    public virtual void DoDeath()
    {
    }

    public virtual void RestoreObject()
    {
        float missing = InitHealth - Health;
        if (missing != 0)
        {
            Health = InitHealth;
            HealthPercent = 1;
            OnChangeHealthAction?.Invoke(missing);
        }
    }

    protected override void OnCreated() => InitDamageObject();

    private Vector3 CalculateLocalCenterPoint()
    {
        if (GetComponent<MeshRenderer>() is not { Mesh: { VertexCount: > 0 } mesh })
        {
            return default;
        }

        Vector3 sum = default;
        foreach (ref readonly Vertex vertex in mesh.Vertices)
        {
            sum += vertex.Position;
        }

        return sum / mesh.VertexCount;
    }
}
