using Tovan.Engine;

namespace Tovan.Vantorra.Patch;

/// <summary>Hands over from the update to the game's own code. That is always the installed one: an update brings content, and no code that comes over the net is ever run.</summary>
public sealed class LoadDll : Component
{
    protected override void OnStarted() => SceneObject.AddComponent<Entry.Main>();
}
