namespace Tovan.Engine.Terrain;

/// <summary>Heights of a land, known exactly or from a table.</summary>
public interface IHeights
{
    float At(float x, float z);
}
