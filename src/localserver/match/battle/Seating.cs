namespace Tovan.LocalServer;

/// <summary>Who drives with whom.</summary>
internal static class Seating
{
    /// <summary>Teams of those who have found each other: friends stay together, and whoever came alone fills their teams before computer drivers do.</summary>
    /// <param name="parties">Players who belong together; larger parties than a team are split.</param>
    /// <returns>None when there are not enough places.</returns>
    public static List<List<int>>? Join(IEnumerable<int[]> parties, int teams, int teamSize)
    {
        List<List<int>> seated = [];
        foreach (int[] party in parties.SelectMany(party => party.Chunk(teamSize)).OrderByDescending(static party => party.Length))
        {
            List<int>? team = seated.Find(team => team.Count + party.Length <= teamSize);
            if (team is null)
            {
                seated.Add(team = []);
            }

            team.AddRange(party);
        }

        return seated.Count <= teams ? seated : null;
    }

    /// <summary>Fills these teams, and further ones, with computer drivers.</summary>
    public static List<List<int>> Fill(IEnumerable<IEnumerable<int>> humans, int teams, int teamSize, IEnumerable<int> computers)
    {
        List<List<int>> seated = [.. humans.SelectMany(team => team.Chunk(teamSize)).Select(static team => team.ToList())];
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
