using Tovan.Engine.Content;

[assembly: Tovan.Engine.EnginePart<Tovan.Engine.Interface.InterfacePart>]

namespace Tovan.Engine.Interface;

/// <summary>Brings rectangles, the elements of screens and presses on things of the world into the layer.</summary>
internal sealed class InterfacePart : IEnginePart
{
    public static void Install()
    {
        ContentElements.NewRect = static () => new RectTransform();
        ScreenElements.Register();
        AssetTypes.Register(Sprite.Load, extensions: [".svg", ".png", ".jpg"]);
        Localisation.DirectionChanged += Canvases.MarkPictureChanged;
        FrameLoop.AddHook(FramePhase.FrameBegin, ColliderPresses.Run, -600);
    }
}
