namespace Tovan.Vantorra.Car;

/// <summary>What one part takes from the hits of one moment: the hardest of them, once.</summary>
public sealed class DamageableData(DamageableObject damageable)
{
    public DamageableObject Damageable => damageable;

    public float Damage { get; private set; }

    public void TrySetMaxDamage(float damage) => Damage = MathF.Max(damage, Damage);

    public void ApplyDamage()
    {
        if (Damage > 0 && damageable)
        {
            damageable.SetDamage(Damage);
        }

        Damage = 0;
    }
}
