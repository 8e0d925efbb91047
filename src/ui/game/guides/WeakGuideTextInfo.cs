using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>Stands where a hint points to, knows what it says, and makes its bubble when it is first shown.</summary>
public sealed class WeakGuideTextInfo : Component
{
    private const string PrefabsPath = "Assets/Vantorra/BundleResources/Tutorial/WeakGuide/WeakGuideTextBox.prefab";

    /// <summary>World units; less is no move.</summary>
    private const float LeastMove = 0.01f;

    private WeakGuideTextMono? weakGuideTextMono;
    private Vector3 selfRecordPos;

    public ELayout LayoutType { get; set; }

    public string TextKey { get; set; } = "";

    public bool CanHideByClick { get; set; } = true;

    public bool AutoHide { get; set; } = true;

    /// <summary>Seconds of game time.</summary>
    public float AutoHideTimeSec { get; set; } = 3;

    /// <summary>Negative numbers mirror the bubble's background.</summary>
    public Vector3 BGRotating { get; set; } = Vector3.One;

    public bool ShowAni { get; set; } = true;

    /// <summary>Holds the bubble; the anchor itself when not set.</summary>
    public Transform? WeakGuideTextRoot { get; set; }

    [Transient]
    public Action? OnClickText { get; set; }

    public WeakGuideTextMono? CurWeakGuideTextMono => weakGuideTextMono;

    public bool IsShowing => weakGuideTextMono && weakGuideTextMono.IsShowing;

    public void ShowText()
    {
        if (EnsureHavedWeakGuideTextMono())
        {
            selfRecordPos = Transform.Position;
            weakGuideTextMono!.ShowText(this);
        }
    }

    /// <summary>A hint that never showed needs no bubble to be hidden.</summary>
    public void HideText()
    {
        if (weakGuideTextMono)
        {
            weakGuideTextMono.HideText(this);
        }
    }

    /// <summary>The next show makes a new bubble.</summary>
    public void DestroyPreviewTextMono()
    {
        if (weakGuideTextMono)
        {
            DestroyNow(weakGuideTextMono.SceneObject);
            weakGuideTextMono = null;
        }
    }

    /// <summary>False when the bubble cannot be made; the next call tries again.</summary>
    public bool EnsureHavedWeakGuideTextMono()
    {
        if (weakGuideTextMono)
        {
            return true;
        }

        if (Kernel.Inst.Assets is not { } assets)
        {
            Kernel.Log.Error("Core.Core.Inst.Assets is null");
            return false;
        }

        try
        {
            SceneObject? bubble = assets.InstantiateSync(PrefabsPath, WeakGuideTextRoot ? WeakGuideTextRoot : Transform);
            weakGuideTextMono = (bubble ?? throw new InvalidOperationException($"There is no template '{PrefabsPath}'.")).GetComponent<WeakGuideTextMono>();
        }
        catch (Exception error)
        {
            Kernel.Log.Error(error.Message);
        }

        return weakGuideTextMono;
    }

    protected override void OnFrame()
    {
        if (!IsShowing)
        {
            return;
        }

        Vector3 position = Transform.Position;
        if (Vector3.Distance(position, selfRecordPos) > LeastMove)
        {
            weakGuideTextMono!.FixPos();
        }

        selfRecordPos = position;
    }
}
