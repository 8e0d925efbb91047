namespace SceneToolkit;

/// <summary>A component that takes part when its object leaves or enters a pool.</summary>
public interface IPoolObject
{
    void OnGet();

    void OnRelease();
}
