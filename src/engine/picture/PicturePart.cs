[assembly: Tovan.Engine.EnginePart<Tovan.Engine.Picture.PicturePart>]

namespace Tovan.Engine.Picture;

/// <summary>Brings cameras, materials and textures into the layer.</summary>
internal sealed class PicturePart : IEnginePart
{
    public static void Install()
    {
        PictureAssets.Register();
        Viewpoint.Finder = static () => Camera.Main is { } camera ? camera.Transform : null;
    }
}
