namespace Vantorra.Logic.Tutorial;

/// <summary>How a film is shown.</summary>
public enum ETutorialCGType
{
    None = 0,
    Video = 1,
    Timeline = 2,
    EasyMovie = 3,
}
