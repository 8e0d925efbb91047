namespace Tovan.LocalServer;

/// <summary>A player whom the machine plays.</summary>
/// <param name="Gender">A value of <see cref="Pb.GenderType"/>.</param>
/// <param name="Score">Of ranked matches.</param>
/// <param name="Stunts">The best score of free roam.</param>
/// <param name="Face">A row of the table of avatars.</param>
internal sealed record ComputerPlayer(int Uid, string Name, int Gender, string Face, int Car, int Score, int Stunts);
