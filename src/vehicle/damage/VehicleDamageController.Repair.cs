using System.Collections;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <content>Repairs, and dents that follow the car into another view.</content>
public sealed partial class VehicleDamageController
{
    private const float PanelPauseSeconds = 0.1f;

    /// <summary>Metres that a car on its wheels is lifted for the repair.</summary>
    private const float Lift = 0.2f;

    private bool _isHeld;
    private CarView? _watched;

    /// <summary>The next step does all recorded damage once more.</summary>
    public bool ApplyingHistory { get; private set; }

    /// <param name="immediately">For a change of views: all at once, and the damage is remembered.</param>
    public void RestoreCar(bool immediately)
    {
        if (!immediately)
        {
            _snapshot.Clear();
        }

        StopAllRoutines();
        if (immediately || !_config.SmoothMeshRestore || !SceneObject.ActiveInHierarchy)
        {
            ForceRestoreCar();
        }
        else
        {
            StartRoutine(SmoothRestoreCar());
        }
    }

    /// <summary>As good as new from one moment to the next, for a car that is being carried.</summary>
    public void RestoreAtOnce()
    {
        DamageQueue.Clear();
        _snapshot.Clear();
        RestoreCar(immediately: true);
    }

    public void ForceRestoreCar()
    {
        LetGo();
        foreach (DamageMeshData data in DamageMeshDatas)
        {
            data.Restore();
        }

        RestoreParts();
        Damaged = false;
        CalculatedVehicleHealth();
    }

    private void RestoreParts()
    {
        foreach (DetachableObject part in Detachables)
        {
            if (part)
            {
                part.RestoreObject();
            }
        }

        foreach (DamageableData data in DamageableDatas)
        {
            if (data.Damageable)
            {
                data.Damageable.RestoreObject();
            }
        }

        foreach (MoveableDO part in Moveables)
        {
            if (part)
            {
                part.RestoreObject();
            }
        }
    }

    private void OnCarViewChanged(CarView? oldView, CarView? newView)
    {
        if (oldView)
        {
            // Whoever wears the old view next gets it whole.
            DamageQueue.Clear();
            RestoreCar(immediately: true);
            DamageMeshDatas.Clear();
            Detachables.Clear();
            Moveables.Clear();
            DamageableDatas.Clear();
            DamageableObjects.Clear();
        }

        WatchLevels(newView);
        if (newView)
        {
            TakeOver(newView, isNew: true);
        }
    }

    private void WatchLevels(CarView? view)
    {
        if (_watched)
        {
            _watched.OnFinishLoadLOD = null;
        }

        _watched = view ? view : null;
        if (_watched)
        {
            _watched.OnFinishLoadLOD = () => TakeOver(_watched, isNew: false);
        }
    }

    /// <summary>Other meshes: the dents go over to them. In the same view broken parts stay broken.</summary>
    private void TakeOver(CarView? view, bool isNew)
    {
        if (!view)
        {
            return;
        }

        float total = TotalHealth;
        RefreshMeshData(view.Transform, Transform);
        ApplyingHistory |= isNew;
        if (ApplyingHistory)
        {
            return;
        }

        TotalHealth = total > 0 ? total : TotalHealth;
        ReplayDents();
        FinalizeDamage();
    }

    private void CheckDamageHistory()
    {
        ReplayDents();
        for (int i = 0; i < Math.Min(_snapshot.Damageables.Count, DamageableDatas.Count); i++)
        {
            DamageableDatas[i].TrySetMaxDamage(_snapshot.Damageables[i].Damage);
        }

        for (int i = 0; i < Math.Min(_snapshot.Moveables.Count, Moveables.Count); i++)
        {
            Moveables[i].MoveObject(_snapshot.Moveables[i].DamageVelocity);
        }

        for (int i = 0; i < Math.Min(_snapshot.Detachables.Count, Detachables.Count); i++)
        {
            foreach (float force in _snapshot.Detachables[i])
            {
                Detachables[i].SetDamageForce(force);
            }
        }

        ApplyingHistory = false;
        FinalizeDamage();
    }

    private void ReplayDents()
    {
        foreach ((int mesh, List<DamageSnapshot.History> dents) in _snapshot.Meshes)
        {
            foreach (DamageSnapshot.History dent in dents)
            {
                if (dent.Intersect && mesh < DamageMeshDatas.Count)
                {
                    Bend(DamageMeshDatas[mesh], dent);
                }
            }
        }
    }

    private IEnumerator SmoothRestoreCar()
    {
        car.RB.Velocity = car.RB.AngularVelocity = default;
        if (_config.MoveCarWhileRestoring)
        {
            _isHeld = true;
            car.RB.IsKinematic = true;
            yield return SettleBody();
        }

        foreach (DetachableObject part in Detachables)
        {
            if (part && part.IsDetached)
            {
                yield return GameTask.Delay(PanelPauseSeconds);
            }

            if (part)
            {
                part.RestoreObject();
            }
        }

        Vector3[][] from = [.. DamageMeshDatas.Select(static data => data.Verts.ToArray())];
        for (float time = Clock.DeltaTime * _config.SmoothRestoreSpeed; time < 1; time += Clock.DeltaTime * _config.SmoothRestoreSpeed)
        {
            float part = _config.SmoothRestoreCurve.Evaluate(time);
            for (int i = 0; i < from.Length; i++)
            {
                Straighten(DamageMeshDatas[i], from[i], part);
            }

            yield return null;
        }

        ForceRestoreCar();
    }

    private static void Straighten(DamageMeshData data, Vector3[] from, float part)
    {
        if (!data.IsAlive)
        {
            return;
        }

        for (int i = 0; i < from.Length; i++)
        {
            data.Verts[i] = from[i] + ((data.InitialVert(i) - from[i]) * part);
        }

        data.Upload(withNormals: false);
    }

    /// <summary>Lifts a car that stands, and stands up one that does not.</summary>
    private IEnumerator SettleBody()
    {
        Vector3 from = car.RB.Position;
        Quaternion turn = car.Transform.Rotation;
        bool stands = car.VehicleIsFullyGrounded;
        Vector3 to = stands ? from + new Vector3(0, Lift, 0) : from;
        Quaternion upright = stands ? turn : Rotations.FromEuler(0, car.Transform.EulerAngles.Y, 0);
        for (float time = 0; time < 1;)
        {
            time += 2 * Clock.FixedStep * _config.SmoothRestoreSpeed;
            car.RB.MovePosition(Vectors.Lerp(from, to, time));
            car.RB.MoveRotation(Rotations.Slerp(turn, upright, time));
            yield return GameTask.NextStep();
        }
    }

    /// <summary>Also when a repair was broken off half-way.</summary>
    private void LetGo()
    {
        if (_isHeld)
        {
            _isHeld = false;
            car.RB.IsKinematic = false;
        }
    }
}
