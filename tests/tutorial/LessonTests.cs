namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>The first drive as players have it.</summary>
public sealed class LessonTests(ITestOutputHelper output) : Valley
{
    private const int LastRow = 58;

    [Fact]
    public void A_beginner_learns_all_of_it_in_less_than_six_minutes()
    {
        Enter();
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

    [Fact]
    public void Whoever_strays_is_taken_back_and_whoever_goes_away_is_not_waited_for()
    {
        Enter();
        PlayUntil(() => Done.Contains(28), 120, "the open road");
        Pupil.Whim = Level.Player.position + new System.Numerics.Vector3(2000, 0, 0);
        PlayUntil(() => Done.LastIndexOf(23) > Done.IndexOf(28), 60, "the way back to the last save point");
        Pupil.Whim = null;
        Pupil.IsAway = true;
        double time = PlayUntil(() => Done.Contains(LastRow), 3000, "the end without anybody at the wheel");
        output.WriteLine($"{time:0} s. Failed: {string.Join(' ', Failed)}\n{Faults}");
        Assert.False(Level.IsTimeStop);
    }

    private void Enter()
    {
        Open();
        Guide.EnterNewbieGuide();
        PlayUntil(() => Done.Contains(2), 120, "the valley");
    }
}
