namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>Where the scenes lie.</summary>
public static class SceneName
{
    /// <summary>The program starts with it.</summary>
    public const string ScenePatch = "Patch";

    public const string SceneEntry = "Assets/Vantorra/BundleResources/Scenes/Entry";
    public const string SceneMain = "Assets/Vantorra/BundleResources/Scenes/Main";
    public const string NewbieGuide = "Assets/Vantorra/BundleResources/Scenes/Guide";
    public const string NewbieGuideLogic = "Assets/Vantorra/BundleResources/Scenes/GuideLogic";
    public const string NewbieGuideRecord = "Assets/Vantorra/BundleResources/Scenes/GuideRecord";
    public const string Garage = "Assets/Vantorra/BundleResources/Scenes/Garage";
    public const string CarSelectionHall = "Assets/Vantorra/BundleResources/Scenes/CarSelectionHall";
}
