using System.Numerics;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <summary>Sounds of cars that are over at once, such as a bump.</summary>
public static class AudioEventExtensions
{
    /// <summary>Plays to its end and frees itself; no event, no sound.</summary>
    public static void PlayOneShot(string? eventRef, float volume, Vector3 position, Vector3 velocity) => Sounds.PlayAt(eventRef, position, volume, velocity);
}
