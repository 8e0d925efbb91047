using System.Numerics;

namespace Tovan.StateSync.Tests;

/// <summary>A remote car, drawn from a few samples a second, stays near its true road.</summary>
public class SmoothingTests
{
    [Fact]
    public void A_car_on_a_winding_road_stays_close_despite_jitter_and_losses()
    {
        (double largest, double largestStep, List<string> rows) = Drive(seed: 5);
        if (Environment.GetEnvironmentVariable("VANTORRA_CURVE") is { Length: > 0 } file)
        {
            File.WriteAllLines(file, rows);
        }

        // Up to 32 m/s with one sample in ten lost: 4 m are the usual delay, 11 m the worst moment, just after a loss.
        Assert.InRange(largest, 0, 12);
        Assert.InRange(largestStep, 0, 5);
    }

    [Fact]
    public void A_car_placed_anew_rests_and_a_sample_that_is_no_number_is_refused()
    {
        ProjectiveVelocityBlendingMove mover = new();
        mover.Setup(null, null, null, false);
        mover.SetInitialPos(default);
        mover.UpdateNew(1, 0, 0, 30, 0, 0);
        mover.Update(0.02f);
        mover.SetInitialPos(new Vector3(1000, 0, 0));
        mover.UpdateNew(1000, 0, 0, 0, 0, 0);
        mover.UpdateNew(double.NaN, 0, 0, 0, 0, 0);
        for (int i = 0; i < 20; i++)
        {
            mover.Update(0.02f);
            Assert.Equal(1000, mover.GetCalculatedPosition().X, 0.01f);
        }
    }

    [Fact]
    public void A_turn_begins_at_the_shown_rotation_and_ends_at_the_sample()
    {
        ProjectiveVelocityBlendingRotate rotator = new();
        rotator.Setup(null, null, null, false);
        rotator.UpdateNew(Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.9f), default);
        rotator.Update(0.00001f);
        Assert.Equal(0, Angle(rotator.GetCalculatedRotation()), 0.01f);
        rotator.Update(0.05f);
        Assert.Equal(0.45f, Angle(rotator.GetCalculatedRotation()), 0.01f);
        rotator.UpdateNew(default, default);
        rotator.Update(1);
        Assert.Equal(0.9f, Angle(rotator.GetCalculatedRotation()), 0.01f);
    }

    private static float Angle(Quaternion rotation) => 2 * MathF.Acos(Math.Clamp(Math.Abs(rotation.W), 0, 1));

    private static (double Largest, double LargestStep, List<string> Rows) Drive(int seed)
    {
        Random random = new(seed);
        ProjectiveVelocityBlendingMove mover = new();
        mover.Setup(null, static () => 0.1f, null, false);
        mover.SetInitialPos(Road(0));
        List<string> rows = [];
        double largest = 0;
        double largestStep = 0;
        double next = 0;
        Vector3 last = Road(0);
        for (double time = 0; time < 30; time += 1 / 60.0)
        {
            while (next <= time)
            {
                if (random.Next(10) != 0)
                {
                    Vector3 at = Road(next);
                    Vector3 velocity = (Road(next + 0.001) - Road(next - 0.001)) / 0.002f;
                    mover.UpdateNew(at.X, at.Y, at.Z, velocity.X, velocity.Y, velocity.Z);
                }

                next += 0.1 + ((random.NextDouble() - 0.5) * 0.03);
            }

            mover.Update(1 / 60f);
            Vector3 shown = mover.GetCalculatedPosition();
            Vector3 real = Road(time);
            rows.Add(FormattableString.Invariant($"{time:0.000} {real.X:0.00} {real.Z:0.00} {shown.X:0.00} {shown.Z:0.00}"));
            if (time > 1)
            {
                largest = Math.Max(largest, Vector3.Distance(shown, real));
                largestStep = Math.Max(largestStep, Vector3.Distance(shown, last));
            }

            last = shown;
        }

        return (largest, largestStep, rows);
    }

    private static Vector3 Road(double time) => new((float)(25 * time), 0, (float)(40 * Math.Sin(time * 0.5)));
}
