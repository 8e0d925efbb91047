namespace Tovan.LocalServer;

/// <summary>The computer players between matches: whoever plays alone still has somebody to talk to and to drive with.</summary>
/// <remarks>They only answer, also calls for team mates, call for some themselves now and then, and say what they are when they are greeted. `content/match/drivers.json` has all of them.</remarks>
internal sealed class Company
{
    private readonly World _world;
    private readonly PriorityQueue<Action, (long DueMs, int Turn)> _plans = new();
    private readonly CompanyTeams _teams;
    private int _turn;

    public Company(World world, RoomService rooms, ChatService chat, FriendArea friends)
    {
        _world = world;
        Chance = world.Options.Seed is { } seed ? new Random(seed) : new Random();
        _ = new CompanyTalk(world, chat, this);
        _teams = new CompanyTeams(world, rooms, chat, friends, this);
        friends.Asked += (asker, computer) => Later(Rules.AnswerMs, () => friends.Accept(computer, asker));
    }

    /// <summary>Their own: matches must not change with what is said in the lobby.</summary>
    public Random Chance { get; }

    public CompanyRules Rules => _world.Catalogue.Company;

    /// <summary>Players who are in the lobby and not in a match.</summary>
    public IEnumerable<int> Idle => _world.Lobby.Keys.Where(uid => _world.MatchOf(uid) is null);

    public void Step(long nowMs)
    {
        while (_plans.TryPeek(out Action? plan, out (long DueMs, int) next) && next.DueMs <= nowMs)
        {
            _plans.Dequeue();
            try
            {
                plan();
            }
            catch (Refusal)
            {
                // The player has gone or thought better of it.
            }
        }

        _teams.Step(nowMs);
    }

    public void Later(int delayMs, Action plan) => _plans.Enqueue(plan, (World.NowMs + delayMs, _turn++));

    /// <summary>One who sits nowhere.</summary>
    public int? FindFree(Func<int, bool>? suits = null)
    {
        int[] free = [.. _world.Catalogue.ComputerPlayers.Select(static player => player.Uid).Where(uid => _world.RoomOf(uid) is null && suits?.Invoke(uid) != false)];
        return free.Length == 0 ? null : free[Chance.Next(free.Length)];
    }
}
