namespace Tovan.Vantorra.Sdk;

/// <summary>The property that nearly every event carries.</summary>
internal static class GameType
{
    public const string Key = "game_type";

    /// <summary>This game among all of the platform.</summary>
    public const int Id = 1099;
}
