using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>From a touch to dents, broken parts and loose panels.</content>
public sealed partial class VehicleDamageController
{
    /// <summary>A hit that only grazes the surface leaves nothing.</summary>
    private const float LeastSurfaceDot = 0.02f;

    private void QueueCollision(in Contact collision)
    {
        int count = Math.Min(collision.PointCount, _config.MaxContactPoints);
        if (DamageQueue.Count > _config.MaxDamageQueueCount || count == 0)
        {
            return;
        }

        float impulse = Math.Clamp(collision.Impulse.Length() * ImpulseScale, 0, _config.MaxImpulseMagnitude);
        float speed = collision.RelativeVelocity.Length();
        if (MathF.Max(speed, impulse) * _config.DamageFactor <= 1)
        {
            return;
        }

        float massFactor = 1;
        if (collision.OtherBody is { IsKinematic: false } other && other)
        {
            float ratio = Math.Clamp(other.Mass / car.RB.Mass, 0, 1);
            massFactor = ratio <= 0.1f ? MathF.Sqrt(ratio) : 1;
        }

        bool isPush = impulse > speed;
        Vector3 force = isPush ? Vectors.ClampMagnitude(collision.Impulse * ImpulseScale, _config.MaxImpulseMagnitude) : speed > impulse ? collision.RelativeVelocity : default;
        for (int i = 0; i < count; i++)
        {
            ContactPoint contact = collision.GetPoint(i);
            Vector3 normal = isPush ? Vectors.Normalise(collision.Impulse) : speed > impulse ? contact.Normal : default;
            float side = Vector3.Dot(force, contact.Point - CenterPoint) > 0 ? -1 : 1;
            DamageData hit = new(contact.Point, force * side, normal * side, massFactor, 1f / count);
            DamageQueue.Enqueue(hit);
            if (EnableLogAndGizmo)
            {
                Remember(hit);
            }
        }

        if (EnableLogAndGizmo)
        {
            Log.Info(speed > impulse ? $"relativeVelocity {speed}" : $"impulse {impulse}", this);
        }
    }

    private void CheckDamageQueue()
    {
        if (DamageQueue.Count == 0)
        {
            return;
        }

        for (int i = 0; i < _config.MaxContactPoints && DamageQueue.TryDequeue(out DamageData hit); i++)
        {
            DoSetDamage(hit);
        }

        FinalizeDamage();
    }

    private void DoSetDamage(in DamageData hit)
    {
        Vector3 force = Vectors.ClampMagnitude(hit.DamageForce, _config.MaxCollisionMagnitude);
        float forceFactor = hit.MassFactor * force.Length() * _config.DamageFactor;
        float reach = forceFactor / _config.MaxCollisionMagnitude;
        float deformRadius = _config.MaxDeformRadiusInMaxMag * reach;
        float partRadius = _config.MaxDamageableRadiusInMaxMag * reach;
        Vector3 direction = Vectors.Normalise(force);
        Vector3 inward = Vectors.Normalise(CenterPoint - hit.DamagePoint);
        float surfaceDot = MathEx.Clamp01(Vector3.Dot(hit.SurfaceNormal, direction)) * (Vector3.Dot(inward, direction) + 1) * 0.3f;
        if (surfaceDot <= LeastSurfaceDot)
        {
            return;
        }

        Vector3 push = force * (surfaceDot * 0.01f * _config.DamageFactor);
        ApplyToMeshes(hit.DamagePoint, push, deformRadius);
        ApplyToDamageables(hit.DamagePoint, forceFactor * surfaceDot * hit.DamageMultiplier, partRadius * partRadius);
        ApplyToMoveables(hit.DamagePoint, push, deformRadius * deformRadius);
        ApplyToDetachables(hit.DamagePoint, forceFactor * surfaceDot, deformRadius * deformRadius);
        OnDamageAction?.Invoke(hit);
    }

    private void ApplyToMeshes(Vector3 point, Vector3 push, float radius)
    {
        for (int i = 0; i < DamageMeshDatas.Count; i++)
        {
            DamageMeshData data = DamageMeshDatas[i];
            if (!_snapshot.Meshes.TryGetValue(i, out List<DamageSnapshot.History>? histories))
            {
                _snapshot.Meshes[i] = histories = [];
            }

            if (!data.IsAlive)
            {
                histories.Add(default);
                continue;
            }

            Vector3 local = data.Node.InverseTransformPoint(point);
            if (data.Verts.Length == 0 || !data.Mesh.Bounds.Overlaps(new Bounds(local, new Vector3(radius / 2))))
            {
                histories.Add(default);
                continue;
            }

            DamageSnapshot.History dent = new(true, local, data.Node.InverseTransformDirection(push), radius * radius);
            histories.Add(dent);
            Bend(data, dent);
        }
    }

    private void Bend(DamageMeshData data, in DamageSnapshot.History dent)
    {
        Vector3[] vertices = data.Verts;
        for (int i = 0; i < vertices.Length; i++)
        {
            ref Vector3 vertex = ref vertices[i];
            float distance = Vector3.DistanceSquared(vertex, dent.LocalDamagePoint);
            if (distance >= dent.DamageRadiusSqr)
            {
                i += (int)_config.CalculationAccuracy;
                continue;
            }

            float part = _config.DeformMultiplier * _config.DamageDistanceCurve.Evaluate(distance / dent.DamageRadiusSqr);
            if (_config.UseNoise)
            {
                part *= MathEx.PerlinNoise(vertex.X * _config.NoiseSize, vertex.Y * _config.NoiseSize) + 0.5f;
            }

            vertex += dent.LocalDamageForceAndSurfaceDot * part;
            data.Damaged = true;
        }
    }

    private void ApplyToDamageables(Vector3 point, float strength, float radiusSqr)
    {
        _snapshot.Damageables.Clear();
        foreach (DamageableData data in DamageableDatas)
        {
            if (!data.Damageable || data.Damageable.IsDead)
            {
                _snapshot.Damageables.Add(new DamageSnapshot.Damageable(true, 0));
                continue;
            }

            float distance = Vector3.DistanceSquared(point, data.Damageable.Transform.TransformPoint(data.Damageable.LocalCenterPoint));
            float damage = distance < radiusSqr ? _config.DamageDistanceCurve.Evaluate(distance / radiusSqr) * strength : 0;
            data.TrySetMaxDamage(damage);
            _snapshot.Damageables.Add(new DamageSnapshot.Damageable(false, damage));
        }
    }

    private void ApplyToMoveables(Vector3 point, Vector3 push, float radiusSqr)
    {
        _snapshot.Moveables.Clear();
        foreach (MoveableDO part in Moveables)
        {
            if (!part || part.IsDead)
            {
                _snapshot.Moveables.Add(new DamageSnapshot.Moveable(true, default));
                continue;
            }

            Vector3 velocity = default;
            float distance = Vector3.DistanceSquared(point, part.Transform.TransformPoint(part.LocalCenterPoint));
            if (distance < radiusSqr)
            {
                velocity = part.Transform.InverseTransformDirection(push) * (_config.DamageDistanceCurve.Evaluate(distance / radiusSqr) * _config.DeformMultiplier);
                part.MoveObject(velocity);
            }

            _snapshot.Moveables.Add(new DamageSnapshot.Moveable(false, velocity));
        }
    }

    private void ApplyToDetachables(Vector3 point, float strength, float radiusSqr)
    {
        while (_snapshot.Detachables.Count < Detachables.Count)
        {
            _snapshot.Detachables.Add([]);
        }

        for (int i = 0; i < Detachables.Count; i++)
        {
            List<float> forces = _snapshot.Detachables[i];
            forces.Clear();
            if (!Detachables[i])
            {
                continue;
            }

            Vector3 local = Detachables[i].Transform.InverseTransformPoint(point);
            foreach (Vector3 check in Detachables[i].DamageCheckPoints)
            {
                float distance = Vector3.DistanceSquared(check, local);
                float force = distance < radiusSqr ? _config.DamageDistanceCurve.Evaluate(distance / radiusSqr) * strength : 0;
                forces.Add(force);
                if (force > 0)
                {
                    Detachables[i].SetDamageForce(force);
                }
            }
        }
    }

    /// <summary>Shows all dents of one moment at once.</summary>
    private void FinalizeDamage()
    {
        foreach (DamageMeshData data in DamageMeshDatas)
        {
            if (data.Damaged && data.IsAlive)
            {
                data.Upload(_config.CalculateNormals);
                data.Damaged = false;
                Damaged = true;
            }
        }

        foreach (DamageableData data in DamageableDatas)
        {
            data.ApplyDamage();
        }

        CalculatedVehicleHealth();
    }
}
