using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.Consts;

/// <summary>Things that matches put into the world.</summary>
public static class GamePlayUtil
{
    internal const string Storm = "Assets/Vantorra/BundleResources/CircleOfPoison/CircleOfPoison.prefab";

    /// <summary>The storm's wall; none when there is no such template.</summary>
    public static SceneObject? CreateCirclePoison() =>
        Kernel.Inst.Assets?.InstantiateSync(Storm);
}
