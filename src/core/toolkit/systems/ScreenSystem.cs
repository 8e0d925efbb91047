using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Keeps the screen of a hand-held device wider than high.</summary>
public struct ScreenSystem : ISystem, IOnUpdate
{
    public readonly void Dispose()
    {
    }

    public readonly void OnUpdate(float deltaTime)
    {
        if (Device.Orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown)
        {
            Device.Orientation = ScreenOrientation.LandscapeLeft;
        }
    }
}
