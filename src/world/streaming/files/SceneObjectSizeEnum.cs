namespace Tovan.SceneObjectSystem;

/// <summary>How far away a thing must be seen.</summary>
public enum SceneObjectSizeEnum
{
    None = 0,
    Small = 1,
    Medium = 2,
    Big = 3,
}
