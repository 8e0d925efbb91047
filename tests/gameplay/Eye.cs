using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay.Tests;

/// <summary>The main camera, which the game brings along and cars look through.</summary>
internal static class Eye
{
    public static void Open()
    {
        if (!Camera.Main)
        {
            SceneObject eye = new("MainCamera") { Tag = "MainCamera" };
            eye.AddComponent<Camera>();
            EngineObject.KeepAcrossScenes(eye);
        }
    }
}
