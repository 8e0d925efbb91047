namespace Tovan.Vantorra.GamePlay;

/// <param name="Index">The seat in the team.</param>
/// <param name="TimeMs">0 for who has not arrived.</param>
public readonly record struct TeamBoardRow(int Uid, string Nickname, int Index, int Rank, int Score, long TimeMs);
