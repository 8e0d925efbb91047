/*
 * Gives scene names in two forms, bare names for Patch and Clean and asset paths without a file
 * extension for the others, so code that handles them must accept both.
 */
namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>Where the scenes lie.</summary>
public static class SceneName
{
    /// <summary>The program starts with it.</summary>
    public const string ScenePatch = "Patch";

    public const string SceneEntry = "Assets/Vantorra/BundleResources/Scenes/Entry";
    public const string SceneMain = "Assets/Vantorra/BundleResources/Scenes/Main";
    /// <summary>
    /// This path is also the beginning of the next two, so a prefix test cannot tell the three
    /// apart.
    /// </summary>
    public const string NewbieGuide = "Assets/Vantorra/BundleResources/Scenes/Guide";
    public const string NewbieGuideLogic = "Assets/Vantorra/BundleResources/Scenes/GuideLogic";
    public const string NewbieGuideRecord = "Assets/Vantorra/BundleResources/Scenes/GuideRecord";
    public const string Garage = "Assets/Vantorra/BundleResources/Scenes/Garage";
    public const string CarSelectionHall = "Assets/Vantorra/BundleResources/Scenes/CarSelectionHall";

    /// <summary>Nothing is in it. It stands between two worlds while memory is given back.</summary>
    public const string Clean = "Clean";

    /// <summary>
    /// MapId's ResPath gives ".../BundleResources/10x10" for this world, without the Scenes folder;
    /// the two are not interchangeable.
    /// </summary>
    public const string Match = "Assets/Vantorra/BundleResources/Scenes/10x10";
    public const string MatchDesert = "Assets/Vantorra/BundleResources/Scenes/Desert";
    public const string MatchFast = "Assets/Vantorra/BundleResources/Scenes/10x10_POI01";
    public const string FreeRoam = "Assets/Vantorra/BundleResources/Scenes/FreeRoam_city";
}
