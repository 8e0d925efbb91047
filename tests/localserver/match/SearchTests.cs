namespace Tovan.LocalServer.Tests;

/// <summary>Who is put with whom.</summary>
public sealed class SearchTests : FreshWorld
{
    [Theory]
    [InlineData("1 1 1 1 1 1 1 1", 3, 4, "1111 1111")]
    [InlineData("1 2 1 3 1", 3, 4, "31 211")] // friends stay together, and who is alone completes their teams
    [InlineData("2 1 2 1", 5, 2, "2 2 11")]
    [InlineData("4 1", 10, 1, "1 1 1 1 1")] // friends who drive each for himself
    [InlineData("3 3 3 1 1 1", 3, 4, "31 31 31")]
    [InlineData("3 3 3 2", 3, 4, null)]
    public void Humans_fill_each_others_teams(string parties, int teams, int teamSize, string? expected)
    {
        int uid = 0;
        int[][] waiting = [.. parties.Split(' ').Select(size => Enumerable.Range(0, int.Parse(size)).Select(_ => ++uid).ToArray())];
        List<List<int>>? seated = Seating.Join(waiting, teams, teamSize);
        Assert.Equal(expected, seated is null ? null : string.Join(' ', seated.Select(team => string.Concat(waiting.Select(party => party.Count(team.Contains)).Where(static part => part > 0).OrderDescending()))));
    }

    [Theory]
    [InlineData(100021, 10, 0.5)]
    [InlineData(100023, 8, 0)]
    public void Whoever_starts_within_a_few_seconds_plays_together(int room, int players, double secondsBetween)
    {
        using SteppedServers servers = new();
        for (int i = 0; i < players; i++)
        {
            servers.SignIn($"device-{i}").PressStart(room);
            servers.Run(secondsBetween);
        }

        servers.Run(2.2);
        LiveMatch match = Assert.Single(servers.World.Matches.Values);
        Assert.Equal(players, match.Humans.Count());
    }

    [Fact]
    public void Nobody_waits_for_ever_for_those_who_keep_coming()
    {
        using SteppedServers servers = new();
        for (int i = 0; i < 7; i++)
        {
            servers.SignIn($"device-{i}").PressStart(100021);
            servers.Run(1.8);
        }

        Assert.Single(servers.World.Matches);
    }
}
