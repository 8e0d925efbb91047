/*
 * Checks the sort order of RaceStanding and the points that PointsAt reads from its two lists,
 * with plain values and no game world.
 */
using Tovan.Vantorra.Races;

namespace Tovan.Vantorra.Config.Tests.Races;

/// <summary>Who is ahead, and what it brings.</summary>
public sealed class RaceStandingTests
{
    [Fact]
    public void Everybody_has_his_place_whatever_the_order_in_which_they_are_asked()
    {
        // An arrival at 0 ms counts as one, so number 7 comes before 5 and 6 although he has 300
        // metres left. Those two tie at 10 ms and fall back to the lower number.
        RaceStanding[] order =
        [
            new(9, MetresLeft: 800, Place: 1), // settled: he may drive where he likes
            new(8, MetresLeft: 0, ArrivedMs: 20, Place: 2),
            new(7, MetresLeft: 300, ArrivedMs: 0), // arrived, and has gone on
            new(5, MetresLeft: 0, ArrivedMs: 10),
            new(6, MetresLeft: 0, ArrivedMs: 10),
            new(4, MetresLeft: 21),
            new(2, MetresLeft: 500),
            new(3, MetresLeft: 500),
            new(1, RaceStanding.OutOfRace),
        ];
        Random chance = new(1);
        for (int i = 0; i < 20; i++)
        {
            RaceStanding[] mixed = [.. order];
            chance.Shuffle(mixed);
            Assert.Equal(order, mixed.Order());
        }
    }

    /// <summary>
    /// Places count from 0 here, and a place past the end takes the last entry: 7 gives 8 from [10,
    /// 8] and 0 from [5, 4, 0].
    /// </summary>
    [Theory]
    [InlineData(0, true, 10)]
    [InlineData(1, false, 4)]
    [InlineData(7, true, 8)] // behind the last entry
    [InlineData(7, false, 0)]
    public void Points_follow_the_place(int place, bool hasArrived, int points) =>
        Assert.Equal(points, RaceStanding.PointsAt(place, hasArrived, [10, 8], [5, 4, 0]));
}
