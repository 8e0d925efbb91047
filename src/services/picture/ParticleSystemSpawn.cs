using Tovan.Engine.Picture;

namespace SceneToolkit;

/// <summary>Told on the game's event bus when a particle system has been made, so that it can be limited.</summary>
public readonly struct ParticleSystemSpawn(ParticleEmitter system)
{
    public readonly ParticleEmitter system = system;
}
