namespace Tovan.Vantorra.Car;

/// <summary>A thing that a pool hands out again: it must be whole.</summary>
public interface ILoadTree
{
    void ResetLoadTree();
}
