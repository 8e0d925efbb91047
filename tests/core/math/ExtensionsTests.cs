/*
 * Checks the extension methods on numbers, vectors, collections and text against literal inputs
 * and results. Most tests are tables of rows that pin an edge: range ends, rounding ties, dead
 * zones, empty or null input. The follower test is different: it steps a moving target through one
 * second and compares the end with the exact solution. Each test builds its own data, so they
 * share no state and need no order.
 */
using System.Numerics;

namespace Tovan.Vantorra.Car.Tests;

public class ExtensionsTests
{
    /// <summary>
    /// Both ends belong to the range, so 1 to 10 holds ten values: 12 becomes 12 - 10 = 2, and 0
    /// becomes 10. int.MinValue ends in 8, so in the range 0 to 9 it lands on -8 + 10 = 2.
    /// </summary>
    [Theory]
    [InlineData(12, 1, 10, 2)]
    [InlineData(0, 1, 10, 10)]
    [InlineData(10, 1, 10, 10)]
    [InlineData(int.MinValue, 0, 9, 2)]  // far away it takes no longer
    public void Whole_numbers_go_round(int value, int low, int high, int repeated) => Assert.Equal(repeated, value.Repeat(low, high));

    /// <summary>
    /// Unlike the whole-number form, the upper end is left out: 360 gives 0. The row -1e-9f guards
    /// a rounding trap, because -1e-9 + 360 is exactly 360 in single precision and must still come
    /// out as 0.
    /// </summary>
    [Theory]
    [InlineData(370, 10)]
    [InlineData(360, 0)]
    [InlineData(-30, 330)]
    [InlineData(-1e-9f, 0)]
    [InlineData(3.6e9f, 0)]
    public void Angles_go_round(float value, float repeated) => Assert.Equal(repeated, value.Repeat(0, 360));

    /// <summary>
    /// Ties go to the even neighbour, so 0.5 gives 0 but 1.5 gives 2. Rounding halves away from
    /// zero would break three of these rows.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0)]
    [InlineData(1.5f, 2)]
    [InlineData(-0.5f, 0)]
    [InlineData(-1.5f, -2)]
    [InlineData(2.4999f, 2)]
    public void Speeds_are_rounded_to_even(float value, int whole) => Assert.Equal(whole, value.ToInt());

    /// <summary>
    /// The middle of 0 to 255 is 127.5, so a steering value of 0 has no exact byte and is packed as
    /// 128. That is why the way back is compared with a tolerance of 0.01. Values beyond -1 and 1
    /// are held at the ends, as 5 becoming 255 shows.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0, 128)]
    [InlineData(1, 255)]
    [InlineData(5, 255)]
    public void Steering_fits_into_a_byte(float value, byte packed)
    {
        Assert.Equal(packed, value.ToByte01());
        Assert.Equal(value.Clamp(-1, 1), packed.ToFloat01(), 0.01f);
    }

    /// <summary>
    /// Within the dead zone Sgn gives 0, while SgnNo0 gives 1 even for a slightly negative value.
    /// It therefore suits a factor that must not wipe out a product.
    /// </summary>
    [Theory]
    [InlineData(0.00005f, 0, 1)]
    [InlineData(-0.00005f, 0, 1)]
    [InlineData(-0.2f, -1, -1)]
    [InlineData(0.2f, 1, 1)]
    public void Signs_have_a_dead_zone(float value, int sign, int signOrOne)
    {
        Assert.Equal(sign, value.Sgn());
        Assert.Equal(signOrOne, value.SgnNo0());
    }

    [Fact]
    public void Small_parts_vanish_and_small_divisors_are_mended()
    {
        Assert.Equal(new Vector3(0, -0.0002f, 0), new Vector3(0.00005f, -0.0002f, 0).IsO());
        // The limit counts by its size, not its sign: 0.3 lies within 0.5 and vanishes although
        // -0.5 was passed.
        Assert.Equal(0, 0.3f.IsO(-0.5f));
        // Both 0 and -0 become +0.001, so the sign of a zero is not kept; the 2 passes through
        // untouched.
        Assert.Equal(new Vector3(0.001f, 0.001f, 2), new Vector3(0, -0f, 2).FixZero());
        Assert.False(new Vector3(1, float.PositiveInfinity, 0).IsValid());
        // The receiver is the x side and the argument the y side: x = 1, y = 0 gives 0 degrees.
        // Swapped, the first result would be 90.
        Assert.Equal((0, 45), (1f.ATan2D(0), MathF.Round(1f.ATan2D(1), 3)));
        // Swapped bounds are an error for whole numbers only. The float form accepts them and
        // returns the first bound, 5, for the value 3.
        Assert.Throws<ArgumentException>(() => 3.Clamp(5, 1));
        Assert.Equal(5, 3f.Clamp(5, 1));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void A_follower_is_as_far_behind_whatever_the_frame_rate(int framesPerStep)
    {
        // The target runs 2 m/s; the exact way of a follower with pace 3 is known from its differential equation.
        Vector3 follower = new(0, 1, 0);
        // Ten steps of 0.1 s make one second in both rows, cut into 10 or 100 frames.
        float frame = 0.1f / framesPerStep;
        for (int i = 0; i < 10 * framesPerStep; i++)
        {
            follower = follower.SuperSmoothLerp(new Vector3(2 * i * frame, 0, 0), new Vector3(2 * (i + 1) * frame, 0, 0), frame, 3);
        }

        // With x' = 3(2t - x) and x(0) = 0, the way after one second is 2 - 2/3 * (1 - e^-3),
        // about 1.367. The height starts at 1 with its target at 0, so only e^-3 of it is left.
        float left = MathF.Exp(-3);
        Near.Points(new Vector3(2 - 2f / 3 * (1 - left), left, 0), follower, 1e-3f);
        // A frame of no length must hand the follower back bit for bit, wherever the target jumps.
        Assert.Equal(follower, follower.SuperSmoothLerp(Vector3.Zero, Vector3.One, 0, 3));
    }

    [Fact]
    public void Histories_keep_the_newest()
    {
        int[] array = [1, 2, 3];
        // The array is shifted in place and drops its oldest entry. An array without room takes
        // nothing and reports false.
        Assert.True(array.AddObj_ConstantLength(4));
        Assert.Equal([2, 3, 4], array);
        Assert.False(Array.Empty<int>().AddObj_ConstantLength(4));

        List<int> list = [1, 2, 3, 4, 5];
        // One call trims as much as needed: five entries plus the 6 are cut to the newest three. A
        // wanted length of 0 is refused with false.
        Assert.True(list.AddObj_ConstantLength(6, 3));
        Assert.Equal([4, 5, 6], list);
        Assert.False(list.AddObj_ConstantLength(7, 0));

        LinkedList<int> linked = new([1, 2, 3]);
        Assert.True(linked.AddObj_ConstantLength(4, 3));
        Assert.Equal([2, 3, 4], linked);
    }

    /// <summary>
    /// Indexes from 0 count from the front and negative ones from the back, with -1 as the last
    /// entry. Indexes beyond either end are held at the nearest entry, so -4 gives "a" and 7 gives
    /// "c" instead of throwing.
    /// </summary>
    [Theory]
    [InlineData(0, "a")]
    [InlineData(-1, "c")]
    [InlineData(-3, "a")]
    [InlineData(-4, "a")]
    [InlineData(3, "c")]
    [InlineData(7, "c")]
    public void Histories_are_read_from_either_end(int index, string entry) => Assert.Equal(entry, ((string[])["a", "b", "c"]).GetObj_InverseIndex(index));

    [Fact]
    public void Nothing_and_empty_are_the_same()
    {
        Assert.True(((List<int>?)null).IsNullOrEmpty());
        Assert.True(new Dictionary<int, int>().IsNullOrEmpty());
        Assert.True("".IsNullOrEmpty());
        Assert.False(new Stack<int>([1]).IsNullOrEmpty());
        Assert.Null(((List<string>?)null).GetObj_InverseIndex(0));
    }

    [Fact]
    public void Angles_are_read_as_left_and_right()
    {
        // Each component is brought to -180 to 180 by whole turns: -190 + 360 = 170. A half turn
        // keeps its sign, so 540 reads as 180 but -540 as -180.
        Assert.Equal(new Vector3(180, 170, 180), new Vector3(540, -190, 180).ToEul());
        Assert.Equal(new Vector3(-180, 0, 179), new Vector3(-540, 720, -541).ToEul());
    }

    [Fact]
    public void Debug_texts_line_up()
    {
        Assert.Equal("NULL", OtherExtensions._NIL);
        Assert.Equal("  NULL", ((float?)null).ToStr());
        Assert.Equal("  1.5" + new string(' ', 35), 1.5f.ToStr());     // two of the 40 blanks go to the wide digits
        Assert.Equal("  True      ", true.ToStr());
        Assert.Equal("EMPTY", new List<int>().ToStr());
        Assert.Equal("NULL", ((int[]?)null).ToStr());
        Assert.Equal("1    2", new Queue<int>([1, 2]).ToStr());
        Assert.Equal("{ a  1 }    { b  2 }", new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 }.ToStr());
        Assert.StartsWith("  (x: 1 F", new Vector2(1, 2).ToStr());
        // The tags nest in a fixed order, size outside colour outside bold, whatever the order of
        // the arguments. Without options the text stays bare.
        Assert.Equal("<size=12><color=red><b>x</b></color></size>", "x".StrFormat("red", true, 12));
        Assert.Equal("x", "x".StrFormat());
    }
}
