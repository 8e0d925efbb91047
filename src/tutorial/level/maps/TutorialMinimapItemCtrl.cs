using Tovan.Engine;
using Tovan.Engine.Minimap;

namespace Vantorra.Logic.Tutorial;

/// <summary>Something that both maps show.</summary>
public sealed class TutorialMinimapItemCtrl : Component
{
    public MinimapItem? MinimapItem;
    public MinimapItem? BigmapItem;
}
