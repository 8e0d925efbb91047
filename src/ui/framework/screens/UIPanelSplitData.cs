using Tovan.Engine;

namespace QaviFramework;

/// <summary>Where the views of a panel go. Each parent is named after its view, with "Parent" behind it.</summary>
[ContentRecord]
public sealed class UIPanelSplitData
{
    public SceneObject? Panel;

    public RectTransform? AllViewParent;

    /// <summary>Parents of views that the panel's own layout holds already.</summary>
    public List<RectTransform> AllCommonView = [];

    /// <summary>Parents of views that are made when they first open.</summary>
    public List<RectTransform> AllCreateView = [];

    public RectTransform? AllPopupViewParent;

    /// <summary>Parents of views that open over the current one.</summary>
    public List<RectTransform> AllPopupView = [];
}
