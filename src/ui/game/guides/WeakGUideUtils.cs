using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>Puts the two ready-made parts of hints onto elements: a frame around them, and an anchor for a bubble.</summary>
public static class WeakGUideUtils
{
    public const string HighlightBoxPath = "Assets/Vantorra/Qavi/Tutorial/GuideTip/Prefabs/Highlight2.prefab";
    public const string WeakGuideTextInfoPath = "Assets/Vantorra/Qavi/Tutorial/GuideTip/Prefabs/WeakGuideTextInfo.prefab";

    /// <summary>Beyond the edges of what it frames.</summary>
    private const float Overhang = 14;

    /// <summary>It comes hidden.</summary>
    public static SceneObject? InstantiateHighlightBox(Transform? parent, Edges? padding = null)
    {
        if (Instantiate(HighlightBoxPath, parent) is not { } frame)
        {
            return null;
        }

        ((RectTransform)frame.Transform).FillParent(padding ?? new Edges(-Overhang));
        frame.SetActive(false);
        return frame;
    }

    public static WeakGuideTextInfo? InstantiateWeakGuideTextInfo(Transform? parent) => Instantiate(WeakGuideTextInfoPath, parent)?.GetComponent<WeakGuideTextInfo>();

    private static SceneObject? Instantiate(string path, Transform? parent)
    {
        if (!parent || Kernel.Inst.Assets!.InstantiateSync(path, parent, worldPositionStays: true) is not { } made)
        {
            return null;
        }

        RectTransform rect = (RectTransform)made.Transform;
        rect.LocalPosition = Vector3.Zero;
        rect.LocalScale = Vector3.One;
        rect.IgnoresLayout = true;
        return made;
    }
}
