using Tovan.Engine;

namespace QaviFramework;

/// <summary>Gives the use of its template back when a copy is destroyed.</summary>
public sealed class QaviReleaseInstantiate : Component
{
    protected override void OnDestroyed() => QaviFactory.Destroy(SceneObject);
}
