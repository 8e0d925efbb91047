using Tovan.Engine;

namespace QaviFramework;

/// <summary>Keeps its object across scene loads.</summary>
public sealed class DontDestroyOnLoadSelf : Component
{
    protected override void OnCreated() => KeepAcrossScenes(SceneObject);
}
