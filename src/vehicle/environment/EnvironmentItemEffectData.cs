using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>An effect that plays somewhere.</summary>
/// <param name="Key">Its location.</param>
public sealed record EnvironmentItemEffectData(string Key, SceneObject Object, ParticleEmitter? Particle);
