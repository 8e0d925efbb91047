using System.Numerics;
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Engine.Navigation;

namespace Tovan.Vantorra.Navigation;

/// <summary>Sees to it that a match has its map's ways before it begins.</summary>
public sealed class NavigationManager : BaseModule, INavigationManager
{
    private const string MinimapName = "Minimap";

    private IAssetsManager? _assetsManager;

    public override string GetModuleName() => "Tovan.Vantorra.Navigation";

    public override void OnRegister(ICore core) => core.RegisterInterface<INavigationManager, NavigationManager>(this);

    public override void AfterInitialize(ICore core) => _assetsManager = core.GetModule<IAssetsManager>();

    public async GameTask BuildPathfindingGraph(string minimapPrefabPath, float width, float height, Vector3 center, float clusterSize)
    {
        // Not by the name alone: the display's own map may be called the same.
        Transform? minimap = PathFinder.Current?.Transform.Parent;
        if (minimap is null)
        {
            if (_assetsManager is null || await _assetsManager.LoadAsync<SceneObject>(minimapPrefabPath) is not { } template)
            {
                Kernel.Log.Error($"The map has no ways: '{minimapPrefabPath}' could not be loaded.");
                return;
            }

            minimap = SceneObject.Instantiate(template).Transform;
            minimap.SceneObject.Name = MinimapName;
            minimap.Position = Vector3.Zero;
        }

        if (minimap.Find("PathFinder")?.GetComponent<PathFinder>() is { } finder)
        {
            // Sorting the points takes a moment: now, while the player waits anyway.
            finder.GetReady();
        }
        else
        {
            Kernel.Log.Error("找不到寻路算法对象");
        }

        minimap.Find("MinimapRoutes")?.GetComponent<MinimapRoute>()?.Recompute();
    }
}
