using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.LogicDefines;

/// <summary>Tells matches from the rest by the scene's name.</summary>
public static class SceneUtil
{
    public static SceneEnum GetSceneEnum(string sceneName) => sceneName is "10x10" or "Guide" or "FreeRoam_city" ? SceneEnum.Game : SceneEnum.Home;

    public static SceneEnum GetSceneEnum(Scene scene) => GetSceneEnum(scene.Name);
}
