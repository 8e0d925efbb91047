using Tovan.Engine;
using Tovan.Engine.Minimap;

namespace Vantorra.Logic.Tutorial;

/// <summary>Puts an icon for its object on both maps of the lessons.</summary>
public class TutorialMinimapItemCtrl : Component
{
    public SceneObject? minimapPrefab;
    public SceneObject? bigmapPrefab;

    [Transient]
    public MinimapItem? MinimapItem { get; private set; }

    [Transient]
    public MinimapItem? BigmapItem { get; private set; }

    protected override void OnCreated() => CreateMinimapItems();

    protected virtual void CreateMinimapItems()
    {
        TutorialGameManager level = TutorialGameManager.Singleton;
        MinimapItem = TutorialMapIcons.Make(minimapPrefab, Transform, level.MinimapCamera).FirstOrDefault();
        BigmapItem = TutorialMapIcons.Make(bigmapPrefab, Transform, level.BigmapCamera).FirstOrDefault();
    }
}
