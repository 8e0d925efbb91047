using SceneToolkit;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Core.Tests;

public sealed class ConstTests
{
    [Fact]
    public void Fixed_point_numbers_cut_off_what_they_cannot_hold()
    {
        Assert.Equal(123456, Const.ConvertToRemoteFloat(1.234567));
        Assert.Equal(-1.5, Const.ConvertFromRemoteFloat(-150000));
        Assert.Equal(0x40B05C83, BitConverter.SingleToInt32Bits(Const.MaxCarSize));
    }

    [Theory]
    [InlineData(0, false, 0)]
    [InlineData(5, true, 0)]
    [InlineData(1, false, 16)]
    [InlineData(5, false, 3)]
    [InlineData(20, false, 0)]
    public void Remote_positions_wait_for_a_third_of_their_rate(int frequency, bool forced, int buffer) =>
        Assert.Equal(buffer, Const.GetMoverBuffer(frequency, forced));

    [Fact]
    public void Without_an_upload_rate_five_steps_count() => Assert.Equal(0.1f, Const.GetFixedMoverTime(0), 1e-6f);

    [Fact]
    public void Some_names_that_travel_differ_from_their_constants()
    {
        Assert.Equal("GameConnectionOpen", EventName.GameConnectionOpen.Name);
        Assert.Equal("GrageShowCarInList", EventName.GarageShowCarInList.Name);
        Assert.Equal("UI_UpdateUser", UIEventName.UpdateUserInfo.Name);
        Assert.DoesNotContain(-1, typeof(Layers).GetFields().Select(static field => (int)field.GetValue(null)!));
    }

    [Theory]
    [InlineData("abc", 0x1A47E90B, 0xF34C)]
    [InlineData("", -2128831035, 0x1CD9)]
    public void Texts_hash_the_same_everywhere(string text, int hash, int shortHash)
    {
        Assert.Equal(hash, TypeId.GetStableHashCode(text));
        Assert.Equal((ushort)shortHash, TypeId.GetStableHashCode16(text));
        Assert.Equal(TypeId.StableId(typeof(ConstTests)), TypeId<ConstTests>.stableId);
    }
}
