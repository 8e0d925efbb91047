using Tovan.Engine;
using Tovan.Engine.Minimap;

namespace Vantorra.Logic.Tutorial;

/// <summary>Shows its object on both maps.</summary>
public class TutorialMinimapItemCtrl : Component
{
    public SceneObject? minimapPrefab;
    public SceneObject? bigmapPrefab;

    [Transient]
    public MinimapItem? MinimapItem { get; private set; }

    [Transient]
    public MinimapItem? BigmapItem { get; private set; }

    protected virtual void CreateMinimapItems() => (MinimapItem, BigmapItem) = (Make(minimapPrefab), Make(bigmapPrefab));

    protected override void OnCreated() => CreateMinimapItems();

    private protected MinimapItem? Make(SceneObject? template) => template ? SceneObject.Instantiate(template, Transform).GetComponent<MinimapItem>() : null;
}
