/*
 * Checks three helpers that need no scene: the sector test, the cache of formatted numbers, and
 * the wrapping of text in colour tags.
 */
using Tovan.Core.Utils;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class TextTests
{
    /// <summary>
    /// The sector starts at (10, 10), looks along +x, and takes its reach squared: 2.1 fails since
    /// 4.41 is above 4. A point is inside if the cosine of its angle is at least the given one:
    /// (0.5, 0.8) has about 0.53 and passes 0.5, while (0.3, 0.9) has about 0.32 and fails. A
    /// negative cosine opens the sector beyond a half circle.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 1, 0, true)]
    [InlineData(0.5f, 0.5f, 0.8f, true)]
    [InlineData(0.5f, 0.3f, 0.9f, false)]
    [InlineData(0.5f, -1, 0, false)]
    [InlineData(0.5f, 2.1f, 0, false)]
    [InlineData(-0.5f, -0.3f, 0.9f, true)]
    [InlineData(-0.5f, -1, 0, false)]
    public void A_point_is_in_the_sector_or_not(float cosine, float x, float y, bool inside) =>
        Assert.Equal(inside, MathUtils.IsPointInCircularSector(10, 10, 1, 0, 4, cosine, 10 + x, 10 + y));

    [Fact]
    public void A_number_keeps_its_first_form()
    {
        // A number that no other test asks for: the cache lives as long as the program.
        Assert.Equal("090217", NumberCache.Get(90217, "000000"));
        // The format plays no part once a number is cached; "0" alone would have given "90217".
        Assert.Equal("090217", NumberCache.Get(90217, "0"));
    }

    [Fact]
    public void Colours_wrap_a_text_and_leave_nothing_round_none()
    {
        Assert.Equal("<color=#FF0000>hot</color>", ColorUtils.ToColor("hot", ColorUtils.Red));
        Assert.Equal("", ColorUtils.ToColor("", ColorUtils.Red));
        Assert.Equal("plain", ColorUtils.ToRTL("plain"));
    }
}
