using Tovan.Engine;
using Tovan.Engine.Minimap;

namespace Vantorra.Logic.Tutorial;

/// <summary>Makes the icons of the lessons' two maps.</summary>
internal static class TutorialMapIcons
{
    /// <summary>Of an icon on the big map, against its template.</summary>
    private const float s_scaleBigmapItem = 0.5f;

    /// <summary>Copies the icons of a template below an object, for the map of this camera.</summary>
    /// <param name="turnsWithOwner">They show where the object faces; else they stay upright.</param>
    public static MinimapItem[] Make(SceneObject? template, Transform owner, MinimapCamera camera, bool turnsWithOwner = false)
    {
        if (!template)
        {
            return [];
        }

        MinimapItem[] icons = [.. SceneObject.Instantiate(template, owner).GetComponentsInChildren<MinimapItem>(includeInactive: true)];
        foreach (MinimapItem icon in icons)
        {
            (icon.Map, icon.Turn, icon.TurnSource) = (camera.Map, turnsWithOwner ? IconTurn.Own : IconTurn.Given, camera.Transform);
            if (camera.Map == MapKind.Big)
            {
                icon.Size *= s_scaleBigmapItem;
                icon.Offset *= s_scaleBigmapItem;
                icon.Transform.LocalPosition *= s_scaleBigmapItem;
            }
        }

        return icons;
    }
}
