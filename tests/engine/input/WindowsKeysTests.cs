namespace Tovan.Engine.Tests;

public class WindowsKeysTests
{
    private const int Taken = 0xE5, Back = 0x08, W = 'W', Left = 0x25, Four = 0x64, Louder = 0xAF;
    private const int BackPlace = 0x0E << 16, WPlace = 0x11 << 16, FourPlace = 0x4B << 16, Extended = 1 << 24, Repeated = 1 << 30;

    private readonly WindowsKeys _keys = new(static meant => meant switch
    {
        W => 0x11,
        Left or Four => 0x4B,
        Louder => 0xE030, // where B is, but for the mark
        _ => 0,
    });

    [Theory]
    [InlineData(W, WPlace, Key.W)]
    [InlineData('Z', WPlace, Key.W)] // as in France
    [InlineData(Left, FourPlace | Extended, Key.Left)]
    [InlineData(Left, FourPlace, Key.Keypad4)] // the number pad without its numbers
    [InlineData(W, 0, Key.W)] // pressed by a program, without a place
    [InlineData(Left, 0, Key.Left)]
    [InlineData(Left, Extended, Key.Left)]
    [InlineData(Four, 0, Key.Keypad4)]
    [InlineData(Louder, 0, Key.None)]
    [InlineData(Louder, Extended, Key.None)]
    public void A_key_is_known_by_its_place_or_else_by_its_meaning(int meant, int told, Key key)
    {
        Assert.Equal(key, _keys.Read(isDown: true, meant, told, isTyping: false));
        Assert.Equal(key, _keys.Read(isDown: false, meant, told, isTyping: false));
    }

    [Fact]
    public void What_an_input_method_takes_deletes_nothing_in_the_field_however_long_it_is_held()
    {
        Assert.Equal(Key.None, _keys.Read(isDown: true, Taken, BackPlace, isTyping: true));
        Assert.Equal(Key.None, _keys.Read(isDown: true, Back, BackPlace | Repeated, isTyping: true));
        Assert.Equal(Key.Backspace, _keys.Read(isDown: false, Back, BackPlace | Repeated, isTyping: true));
        Assert.Equal(Key.Backspace, _keys.Read(isDown: true, Back, BackPlace, isTyping: true));

        // Begun by the game, ended by the input method: it is let go all the same.
        Assert.Equal(Key.Backspace, _keys.Read(isDown: false, Taken, BackPlace | Repeated, isTyping: true));
    }

    [Fact]
    public void An_input_method_that_was_left_on_does_not_stop_the_car()
    {
        Assert.Equal(Key.W, _keys.Read(isDown: true, Taken, WPlace, isTyping: false));
        Assert.True(_keys.IsHeldUnseen(Key.W));
        Assert.Equal(Key.W, _keys.Read(isDown: false, W, WPlace | Repeated, isTyping: false));
        Assert.False(_keys.IsHeldUnseen(Key.W));
    }
}
