using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>The player's number, and an arrow where he drives, on both maps.</summary>
public sealed class TutorialPlayerMinimapItemCtrl : Component
{
    public SceneObject? minimapNumberPrefab;
    public SceneObject? minimapArrowPrefab;
    public SceneObject? bigmapNumerPrefab;
    public SceneObject? bigmapArrowPrefab;

    protected override void OnCreated()
    {
        TutorialGameManager level = TutorialGameManager.Singleton;
        TutorialMapIcons.Make(minimapNumberPrefab, Transform, level.MinimapCamera);
        TutorialMapIcons.Make(minimapArrowPrefab, Transform, level.MinimapCamera, turnsWithOwner: true);
        TutorialMapIcons.Make(bigmapNumerPrefab, Transform, level.BigmapCamera);
        TutorialMapIcons.Make(bigmapArrowPrefab, Transform, level.BigmapCamera, turnsWithOwner: true);
    }
}
