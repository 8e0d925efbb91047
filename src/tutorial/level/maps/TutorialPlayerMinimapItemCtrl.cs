using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>Shows the player's car on both maps: his number, and where he is heading.</summary>
public sealed class TutorialPlayerMinimapItemCtrl : Component
{
    public SceneObject? minimapNumberPrefab;
    public SceneObject? minimapArrowPrefab;
    public SceneObject? bigmapNumerPrefab;
    public SceneObject? bigmapArrowPrefab;

    protected override void OnCreated()
    {
        foreach (SceneObject? template in (ReadOnlySpan<SceneObject?>)[minimapNumberPrefab, minimapArrowPrefab, bigmapNumerPrefab, bigmapArrowPrefab])
        {
            if (template)
            {
                SceneObject.Instantiate(template, Transform);
            }
        }
    }
}
