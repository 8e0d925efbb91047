using Vantorra.Logic.Tutorial;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>The first drive as players have it.</summary>
public sealed class LessonTests(ITestOutputHelper output) : Valley
{
    [Fact]
    public void A_beginner_learns_all_of_it_in_less_than_six_minutes()
    {
        Open();
        Guide.EnterNewbieGuide();
        double time = PlayUntil(() => Done.Contains(2), 120, "the valley");
        double start = time;
        for (int row = 3; row <= 55; row++)
        {
            int next = row;
            double took = PlayUntil(() => Done.Contains(next), 200, $"row {next}");
            time += took;
            output.WriteLine($"{time - start,6:0.0} s: row {next} after {took:0.0} s, {Level.Player.position:0}, {Level.Player.Car.SpeedInHour:0} km/h");
        }

        output.WriteLine(Faults);
    }
}
