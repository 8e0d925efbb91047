using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How authors set up things in rows.</summary>
public sealed class LinearObjectRules : Component
{
    public float linearDistance = 2;
    public float beginOffset = 1;
    public float spawnDistance;
    public float spawnOffset;
}
