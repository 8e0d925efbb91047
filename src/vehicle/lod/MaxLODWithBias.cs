namespace Tovan.Vantorra.Car;

/// <summary>The coarsest level that a device's bias may put in place of the nearest one.</summary>
public enum MaxLODWithBias
{
    None,
    LOD0,
    LOD1,
    LOD2,
    LOD3,
    LOD4,
    LOD5,
    LOD6,
    LOD7,
}
