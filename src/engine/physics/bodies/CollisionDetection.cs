namespace Tovan.Engine.Physics;

/// <summary>How a body asks to be kept from passing through things. Kept as a setting: fast bodies are always swept.</summary>
public enum CollisionDetection
{
    Discrete,
    Continuous,
    ContinuousDynamic,
    ContinuousSpeculative,
}
