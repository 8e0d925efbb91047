using QaviFramework;

namespace Tovan.UI.Tests;

public sealed class ParamTests
{
    private static readonly object[] s_list = [true, 3, null!, "12", "x"];

    [Theory]
    [InlineData(0, true, ParamGetResult.Success)]
    [InlineData(1, 3, ParamGetResult.Success)]
    [InlineData(3, 12, ParamGetResult.Success)] // numbers may stand there as texts
    [InlineData(3, 12f, ParamGetResult.Success)]
    [InlineData(3, "12", ParamGetResult.Success)]
    [InlineData(1, 7L, ParamGetResult.ParseErr)] // only just the same type counts: the default stays
    [InlineData(2, 7, ParamGetResult.ParseErr)]
    [InlineData(4, 7, ParamGetResult.ParseErr)]
    [InlineData(5, 7, ParamGetResult.IndexIsOut)]
    [InlineData(-1, 7, ParamGetResult.IndexIsLess)]
    public void Arguments_are_read_by_place_and_type(int index, object expected, ParamGetResult result)
    {
        ParamVo bag = new(s_list);
        switch (expected)
        {
            case bool: Check(false); break;
            case int: Check(7); break;
            case long: Check(7L); break;
            case float: Check(0f); break;
            default: Check(""); break;
        }

        void Check<T>(T otherwise)
        {
            Assert.Equal(result, bag.Get(out T? value, index, otherwise));
            Assert.Equal(expected, value);
        }
    }
}
