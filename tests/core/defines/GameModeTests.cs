using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Core.Tests;

public sealed class GameModeTests
{
    [Theory]
    [InlineData(-1, "Solo", "Solo", "mena", "Room", "loading", "solo custom")]
    [InlineData(1, "Solo", "Solo", "mena", "Room", "loading", "solo custom direct")]
    [InlineData(2, "Team", "Team", "mena", "Room", "loading", "team custom direct")]
    [InlineData(3, "Solo", "Solo", "desert", "Room", "loading", "solo custom direct")]
    [InlineData(4, "Team", "Team", "desert", "Room", "loading", "team direct")]
    [InlineData(21, "Solo", "Solo", "mena", "Match", "mena_1p", "solo ranking")]
    [InlineData(22, "Team", "Team", "mena", "Match", "mena_2p", "team ranking")]
    [InlineData(23, "Team", "Team", "mena", "Match", "mena_4p", "team ranking")]
    [InlineData(24, "Solo", "Solo", "mena", "Room", "loading", "solo")]
    [InlineData(101, "Solo", "SoloFast", "competition", "Room", "loading", "custom direct")]
    [InlineData(102, "Solo", "FreeRoam", "freeroam", "Match", "freeroam", "solo backfill")]
    [InlineData(100003, "Solo", "Solo", "mena", "Room", "loading", "solo hall")]
    [InlineData(100022, "Solo", "Solo", "mena", "Room", "loading", "solo ranking hall")]
    [InlineData(200000, "Solo", "Solo", "mena", "Room", "loading", "solo hall custom")]
    public void A_mode_decides_teams_world_and_rooms(int number, string play, string controller, string world, string kind, string loading, string traits)
    {
        GameMode mode = (GameMode)number;
        (string, bool)[] all =
        [
            ("solo", mode.IsSolo()), ("team", mode.IsTeam()), ("ranking", mode.IsRanking() && mode.IsNeedGuide()), ("backfill", mode.IsBackFill()),
            ("hall", mode.IsValidInHall()), ("custom", mode.IsCustomRoom()), ("direct", mode.HasNoWaitingRoom()),
        ];
        Assert.Equal(traits, string.Join(' ', all.Where(static t => t.Item2).Select(static t => t.Item1)));
        Assert.Equal(
            (play, controller, world, kind, loading),
            (mode.ToPlayMode().ToString(), mode.ToGameControllerType().ToString(), mode.ToMapId().Keyword(), mode.ToMatchMode().ToString(), mode.GetLoadingKey()));
    }
}
