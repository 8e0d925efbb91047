using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Looks after the damage of a whole car.</summary>
public class VehicleDamageController : Component
{
    public bool Damaged { get; protected set; }

    /// <summary>Makes every part whole again.</summary>
    public virtual void RestoreCar(bool immediately)
    {
        foreach (DamageableObject part in SceneObject.GetComponentsInChildren<DamageableObject>(includeInactive: true))
        {
            part.RestoreObject();
        }

        Damaged = false;
    }

    /// <summary>How easily a model is damaged.</summary>
    [ContentRecord]
    public sealed class Config
    {
        public bool SmoothMeshRestore = true;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
