/*
 * Checks how rank points and place give a level id.
 */
namespace Tovan.Vantorra.GamePlay.Tests.Models;

public sealed class RankTests : FreshWorld
{
    /// <summary>
    /// Points below zero get the lowest level. A first place does not help at 9999; at 10000, place
    /// 100 reaches level 100 and place 101 stays at 55.
    /// </summary>
    [Theory]
    [InlineData(-5, 1, 11)]
    [InlineData(1699, 1, 15)]
    [InlineData(1700, 1, 21)]
    [InlineData(9999, 1, 55)]
    [InlineData(10000, 100, 100)]
    [InlineData(10000, 101, 55)]
    public void Rank_points_give_a_level(int score, int place, int level) => Assert.Equal(level, RankUtil.LevelId(score, place));
}
