using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>The first drive as players have it.</summary>
public sealed class LessonTests(ITestOutputHelper output) : Valley
{
    private const int LastRow = 55;

    [Fact]
    public void A_beginner_learns_all_of_it_in_less_than_six_minutes()
    {
        Open();
        Guide.EnterNewbieGuide();
        PlayUntil(() => Done.Contains(2), 120, "the valley");
        double time = 0;
        for (int row = 3; row <= LastRow; row++)
        {
            int next = row;
            double took = PlayUntil(() => Done.Contains(next), 200, $"row {next}");
            time += took;
            output.WriteLine($"{time,6:0.0} s: row {next} after {took:0.0} s, {Level.Player.position:0}, {Level.Player.Car.SpeedInHour:0} km/h");
        }

        Assert.True(Guide.IsCompletedGuide);
        Assert.Equal("", Faults);
        Assert.InRange(time, 60, 360);
    }
}
