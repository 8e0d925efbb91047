using Tovan.Engine;

namespace QaviFramework;

/// <summary>Where the views of a panel go: each parent is named after its view, with "Parent" behind it.</summary>
[ContentRecord]
public sealed class UIPanelSplitData
{
    public SceneObject? Panel { get; set; }

    public RectTransform? AllViewParent { get; set; }

    /// <summary>Parents of views that the resource already contains.</summary>
    public List<RectTransform> AllCommonView { get; set; } = [];

    /// <summary>Parents of views that are made when they first open.</summary>
    public List<RectTransform> AllCreateView { get; set; } = [];

    public RectTransform? AllPopupViewParent { get; set; }

    public List<RectTransform> AllPopupView { get; set; } = [];
}
