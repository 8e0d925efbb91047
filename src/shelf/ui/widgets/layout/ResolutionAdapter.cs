using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>Tells by which side of the window a canvas scales. Every canvas does so by itself: whichever side has less room decides.</summary>
public sealed class ResolutionAdapter : Component
{
    private Canvas? canvas;

    /// <summary>0: by the width, for windows that are narrower than the design. 1: by the height.</summary>
    [Transient]
    public int Match { get; private set; }

    public void AdaptResolution() => Match = Window.Width / (float)Math.Max(1, Window.Height) < Canvas.DesignWidth / Canvas.DesignHeight ? 0 : 1;

    protected override void OnCreated()
    {
        canvas = GetComponent<Canvas>();
        if (canvas && canvas.IsRoot)
        {
            AdaptResolution();
        }
    }
}
