using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Something that lives as long as a match and belongs to another area: zones of interest, nitro, stunt points, the map's marks.</summary>
/// <remarks><see cref="MatchServices"/> lists them.</remarks>
public interface IMatchService
{
    /// <summary>The match begins; its world is not loaded yet.</summary>
    void OnStartGame(PlayManager match)
    {
    }

    /// <summary>The world is there, the views are not. Awaited before the views are made.</summary>
    GameTask OnLoadView(PlayManager match) => GameTask.Completed;

    /// <summary>The views are there.</summary>
    void OnGameInitialized(PlayManager match)
    {
    }

    /// <summary>The cars may go. Awaited before the player gets the wheel.</summary>
    GameTask OnRaceBegins(PlayManager match) => GameTask.Completed;

    /// <summary>The state that has just been entered.</summary>
    void OnGameStateChange(PlayManager match, GameState state)
    {
    }

    void OnUpdate(float dt)
    {
    }

    /// <summary>The match is left; its views are gone.</summary>
    void OnGameExit(PlayManager match)
    {
    }
}
