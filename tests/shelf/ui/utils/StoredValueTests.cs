/*
 * Checks template filling and values kept in Preferences. Templates are split into chunks of text
 * and numbered placeholders; stored values build their key from a group and a name, and fall back
 * to a default when nothing is stored.
 */
using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

public sealed class StoredValueTests : FreshWorld
{
    [Theory]
    [InlineData("Hi {text1}, {text2}!", "Hi A, B!")]
    [InlineData("{text3}{name1}", "{text3}{name1}")] // no such value, another key
    [InlineData("a{{b}}c", "a{b}c")]
    [InlineData("a{B}", "a{B")]
    [InlineData("{text", "text")]
    public void Templates_are_filled(string template, string filled) => Assert.Equal(filled, StrUtil.ReplaceText(template, "A", "B"));

    [Fact]
    public void A_wrong_template_is_refused_only_when_asked_and_harms_no_later_one()
    {
        Assert.Throws<FormatException>(static () => StrUtil.GetStrChunk("{text1}{B}", throwError: true));
        // A chunk of plain text carries 0, and a placeholder carries its name and number. Nothing
        // of the template refused before may turn up here.
        Assert.Equal([new StrChunk("x", 0), new StrChunk("text", 1)], StrUtil.GetStrChunk("x{text1}"));
    }

    [Fact]
    public void A_stored_value_moves_along_with_its_group()
    {
        Group group = new();
        IntPrefs best = new("best", group, 5);
        Assert.Equal(5, best.Value);
        best.Value = 3;
        Assert.Equal(3, Preferences.GetInt("u1|best"));

        // The stored 3 is moved, not copied: after the next read it is under u2|best and the u1
        // key is gone.
        group.Change("u2");
        Assert.Equal(3, best.Value);
        Assert.False(Preferences.HasKey("u1|best"));
        Assert.Equal(3, Preferences.GetInt("u2|best"));

        best.Delete();
        // After Delete this object reads 0 and not its default of 5; a new one with the same key
        // finds nothing stored and gives 5.
        Assert.Equal(0, best.Value);
        Assert.Equal(5, new IntPrefs("best", group, 5).Value);
    }

    [Fact]
    public void A_list_is_stored_as_one_text()
    {
        ArrPrefs<int> seats = new("seats");
        seats.Set([1, 2, 3]);
        Assert.Equal("1|2|3", Preferences.GetString("seats"));
        Assert.Equal([1, 2, 3], seats.Get());
        // An empty list removes the key instead of storing an empty text.
        seats.Set([]);
        Assert.False(Preferences.HasKey("seats"));
    }

    private sealed class Group : IGroupKey
    {
        public int Version { get; private set; }

        public string Key { get; private set; } = "u1";

        public void Change(string key)
        {
            Key = key;
            // Version rises after Key is set, so whoever sees the new number also finds the new
            // key.
            Version++;
        }
    }
}
