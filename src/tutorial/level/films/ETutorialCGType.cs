namespace Vantorra.Logic.Tutorial;

/// <summary>How a film is shown.</summary>
public enum ETutorialCGType
{
    None = 0,
    Timeline = 2,
}
