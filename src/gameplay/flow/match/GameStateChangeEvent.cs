using Tovan.Core;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The match goes on to its next state.</summary>
/// <param name="stateEndTimestamp">Server time in milliseconds.</param>
public readonly record struct GameStateChangeEvent(GameState lastState, GameState newState, long stateEndTimestamp) : IEvent;
