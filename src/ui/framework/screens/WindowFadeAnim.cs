using System.Numerics;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>How panels without a motion of their own come and go: one frame later, at full size.</summary>
public static class WindowFadeAnim
{
    /// <param name="time">Kept for callers; it takes one frame.</param>
    public static async GameTask In(UIBase uiBase, float time = 0.25f)
    {
        if (uiBase.OwnerGameObject)
        {
            uiBase.SetActive(true);
            uiBase.OwnerGameObject.Transform.LocalScale = Vector3.One;
            await GameTask.NextFrame();
        }
    }

    /// <param name="time">Kept for callers; it takes one frame.</param>
    public static async GameTask Out(UIBase uiBase, float time = 0.25f)
    {
        if (uiBase.OwnerGameObject)
        {
            uiBase.OwnerGameObject.Transform.LocalScale = Vector3.One;
            await GameTask.NextFrame();
            uiBase.SetActive(false);
        }
    }
}
