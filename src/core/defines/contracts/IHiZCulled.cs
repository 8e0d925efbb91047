namespace Tovan.CoreDefines.Interfaces;

/// <summary>A component that brings levels of detail later on, and must know whether they are hidden behind something.</summary>
public interface IHiZCulled
{
    void OnHiZCull(bool culled);
}
