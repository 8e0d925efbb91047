using QaviFramework;

namespace Tovan.UI.Tests;

public sealed class TextTests : FreshWorld
{
    [Theory]
    [InlineData("1|2|3", new[] { 1, 2, 3 })]
    [InlineData("1||3", new[] { 1, 0, 3 })]
    [InlineData("2.5|3.5|x", new[] { 2, 4, 0 })] // halves go to the even neighbour
    [InlineData("", new int[0])]
    public void Lists_of_numbers_are_read_from_a_text(string text, int[] numbers) => Assert.Equal(numbers, StrConv.ToArr<int>(text));
}
