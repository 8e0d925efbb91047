namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Which of the two sets of graphics settings holds.</summary>
public enum SceneEnum
{
    /// <summary>Login, hall, garage and whatever is no match.</summary>
    Home = 0,

    /// <summary>Matches and the tutorial.</summary>
    Game = 1,
}
