using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>Names of the rivals, and what the end of the lessons brings.</summary>
public sealed class TutorialGameManagerConfig : DataAsset
{
    public const string Location = "Assets/Vantorra/Configs/Tutorial/TutorialGameManagerConfig.asset";

    public string Step8AINameKey { get; set; } = "NewbieGuide.AIName_1";

    public string Step12AINameKey { get; set; } = "NewbieGuide.AIName_2";

    /// <summary>Items, one of each.</summary>
    public List<int> rewards { get; set; } = [];
}
