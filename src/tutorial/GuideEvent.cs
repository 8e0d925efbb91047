using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The named events of the guide's overlay.</summary>
internal static class GuideEvent
{
    public static readonly GameEvent<RectTransform, Edges?> SHOW_GUIDE_MASK = new("ShowGuideMask"); // target, padding
    public static readonly GameEvent<RectTransform?> HIDE_GUIDE_MASK = new("HideGuideMask");
}
