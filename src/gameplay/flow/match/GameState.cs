namespace Tovan.Vantorra.GamePlay;

/// <summary>Where a match stands, as the client knows it.</summary>
public enum GameState
{
    /// <summary>Nothing is known yet: whoever sees a change from here has entered a match that was in that state already.</summary>
    Undefined = -1,

    Loading = 0,
    Waiting = 1,
    Running = 2,
    Final = 3,
    Over = 4,
}
