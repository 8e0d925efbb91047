using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

public sealed partial class GamingPeripheralSystem
{
    /// <summary>One loaded scene, and which of its objects are on while it is shown.</summary>
    public sealed class SceneData
    {
        private readonly Dictionary<SceneObject, bool> _wasActive;

        /// <param name="sceneName">The location it was loaded by.</param>
        public SceneData(Scene scene, string sceneName, bool isActive)
        {
            Scene = scene;
            SceneName = sceneName;
            IsActive = isActive;
            _wasActive = scene.Roots.ToDictionary(static root => root, static root => root.ActiveSelf);
        }

        public Scene Scene { get; }

        public string SceneName { get; }

        /// <summary>Whether it was to be shown at once when it was loaded.</summary>
        public bool IsActive { get; }

        public bool IsValid => Scene.IsLoaded;

        internal void Show(bool active)
        {
            foreach (SceneObject root in Scene.Roots.ToArray())
            {
                root.SetActive(active && _wasActive.GetValueOrDefault(root, true));
            }
        }
    }
}
