using Tovan.Engine.Maths;

namespace Tovan.Engine.Tests.Maths;

public class MathExTests
{
    [Theory]
    [InlineData(2.9, 2)]
    [InlineData(-2.9, -2)]
    [InlineData(3e9, int.MaxValue)]
    [InlineData(-3e9, int.MinValue)]
    [InlineData(double.NaN, 0)]
    [InlineData(double.PositiveInfinity, int.MinValue)]
    [InlineData(double.NegativeInfinity, int.MinValue)]
    public void Whole_numbers_are_cut_and_stay_in_range(double value, int whole) => Assert.Equal(whole, MathEx.ToInt(value));

    [Theory]
    [InlineData(350, 10, 20)]
    [InlineData(10, 350, -20)]
    [InlineData(0, 180, 180)]
    [InlineData(-720, 45, 45)]
    public void The_shortest_turn_crosses_north(float from, float to, float delta) => Assert.Equal(delta, MathEx.DeltaAngle(from, to), 1e-4f);

    [Theory]
    [InlineData(-0.5f, 2, 1.5f, 0.5f)]
    [InlineData(4.25f, 2, 0.25f, 0.25f)]
    [InlineData(3, 2, 1, 1)]
    public void Values_repeat_or_swing(float value, float length, float repeated, float swung)
    {
        Assert.Equal(repeated, MathEx.Repeat(value, length), 1e-5f);
        Assert.Equal(swung, MathEx.PingPong(value, length), 1e-5f);
    }

    [Fact]
    public void Steps_and_blends_stop_at_the_target()
    {
        Assert.Equal(5, MathEx.MoveTowards(4.5f, 5, 1));
        Assert.Equal(3.5f, MathEx.MoveTowards(4.5f, 1, 1));
        Assert.Equal(5, MathEx.Lerp(1, 5, 2));
        Assert.Equal(0.25f, MathEx.InverseLerp(10, 30, 15));
        Assert.Equal(0, MathEx.InverseLerp(3, 3, 3));
        Assert.Equal(1, MathEx.MoveTowardsAngle(359, 1, 5));
    }

    [Theory]
    [InlineData(1f / 30)]
    [InlineData(1f / 144)]
    public void A_damped_value_nears_its_target_like_a_critical_spring(float frame)
    {
        // x(t) = x0 (1 + wt) e^-wt with w = 2 / smooth time, whatever the frame rate.
        float value = 10, speed = 0, time = 0;
        while (time < 1)
        {
            value = MathEx.SmoothDamp(value, 0, ref speed, 0.5f, frame);
            time += frame;
            Assert.Equal(10 * (1 + 4 * time) * Math.Exp(-4 * time), value, 0.2);
        }
    }

    [Fact]
    public void Noise_is_smooth_fills_its_range_and_repeats()
    {
        float low = 1, high = 0, last = MathEx.PerlinNoise(-50, 0.3f);
        for (int i = -5000; i < 50_000; i++)
        {
            float value = MathEx.PerlinNoise(i * 0.01f, 0.3f + i * 0.004f);
            Assert.InRange(value, 0, 1);
            Assert.InRange(MathF.Abs(value - last), 0, i == -5000 ? 1 : 0.04f);
            (low, high, last) = (MathF.Min(low, value), MathF.Max(high, value), value);
        }

        Assert.True(low < 0.2f && high > 0.8f, $"{low}..{high}");
        Assert.Equal(MathEx.PerlinNoise(3.2f, -7.7f), MathEx.PerlinNoise(3.2f, -7.7f));
    }
}
