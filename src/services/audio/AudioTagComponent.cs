using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Says what its object, with all below it, sounds like.</summary>
public sealed class AudioTagComponent : Component
{
    public AudioTag AudioTag;
}
