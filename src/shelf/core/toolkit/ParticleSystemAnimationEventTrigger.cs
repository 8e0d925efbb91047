using Tovan.Engine;
using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Lets an animation start a particle system.</summary>
public sealed class ParticleSystemAnimationEventTrigger : Component
{
    public ParticleEmitter? particleSystem { get; set; }

    public void Play()
    {
        if (particleSystem)
        {
            particleSystem.Play();
        }
    }
}
