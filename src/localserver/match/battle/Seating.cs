namespace Tovan.LocalServer;

/// <summary>Who drives with whom.</summary>
internal static class Seating
{
    /// <summary>Fills teams that players formed, and further ones, with computer drivers.</summary>
    /// <param name="parties">Players who belong together; larger parties than a team are split.</param>
    public static List<List<int>> Fill(IEnumerable<IEnumerable<int>> parties, int teams, int teamSize, IEnumerable<int> computers)
    {
        List<List<int>> seated = [.. parties.SelectMany(party => party.Chunk(teamSize)).Select(static team => team.ToList())];
        Queue<int> free = new(computers.Except(seated.SelectMany(static team => team)));
        while (seated.Count < teams)
        {
            seated.Add([]);
        }

        foreach (List<int> team in seated)
        {
            while (team.Count < teamSize && free.TryDequeue(out int computer))
            {
                team.Add(computer);
            }
        }

        seated.RemoveAll(static team => team.Count == 0);
        return seated;
    }
}
