using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What flies when its thing is hit.</summary>
public sealed class EnvironmentItemEffect : Component
{
    /// <summary>Empty for none.</summary>
    public string effectKey = "";

    public int effectDefaultCapacity = 3;
    public EEnvironmentItemEffectPlay playType = EEnvironmentItemEffectPlay.ContactPoint;

    public void ShowEffect(Vector3 point)
    {
        if (EnvironmentItemManager.Instance.GetEffect(effectKey, effectDefaultCapacity) is not { Particle: { } particle } effect || !particle)
        {
            return;
        }

        effect.Object.Transform.Position = playType == EEnvironmentItemEffectPlay.Local ? Transform.Position : point;
        effect.Object.Transform.LocalScale = Transform.LossyScale;
        particle.Play();
    }
}
