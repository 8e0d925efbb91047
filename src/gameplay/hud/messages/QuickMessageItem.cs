using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A line with a team mate's message. Messages show over his car instead; this one waits for a screen that lists them.</summary>
public sealed partial class QuickMessageItem
{
    public int LineNum { get; } = 1;

    /// <summary>Fades the line.</summary>
    public CanvasGroup Bg { get; private set; } = null!;

    /// <summary>Moves it.</summary>
    public RectTransform TransBg { get; private set; } = null!;

    /// <summary>One badge for each seat; the own one is to be shown.</summary>
    public SceneObject[] teammateIndexes { get; private set; } = [];

    protected override void Initialize()
    {
        TransBg = (RectTransform)OwnerRectTransform.FindDeep("Bg")!;
        Bg = TransBg.SceneObject.GetOrAddComponent<CanvasGroup>();
        teammateIndexes = [.. TeammateIndex.CopyChildren().Select(static child => child.SceneObject)];
    }
}
