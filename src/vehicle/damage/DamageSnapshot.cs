using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>What happened to a car, to be done once more to another view of it.</summary>
public sealed class DamageSnapshot
{
    /// <summary>By the number of the mesh: all its dents, in their order.</summary>
    public Dictionary<int, List<History>> Meshes { get; } = [];

    // Of the last hit only, in the order of the controller's lists.
    public List<Damageable> Damageables { get; } = [];

    public List<Moveable> Moveables { get; } = [];

    public List<List<float>> Detachables { get; } = [];

    public void Clear()
    {
        Meshes.Clear();
        Damageables.Clear();
        Moveables.Clear();
        Detachables.Clear();
    }

    /// <summary>A dent, in the mesh's own space.</summary>
    /// <param name="Intersect">The hit reached the mesh.</param>
    public readonly record struct History(bool Intersect, Vector3 LocalDamagePoint, Vector3 LocalDamageForceAndSurfaceDot, float DamageRadiusSqr);

    public readonly record struct Damageable(bool IsDead, float Damage);

    public readonly record struct Moveable(bool IsDead, Vector3 DamageVelocity);
}
