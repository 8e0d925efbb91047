using Qavi;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Translate;

namespace Tovan.UI.Tests;

public sealed class ArabicTests : FreshWorld
{
    private readonly TovanText _text;

    public ArabicTests()
    {
        SceneObject canvas = new("Canvas", typeof(RectTransform), typeof(Canvas));
        SceneObject element = new("Text", typeof(RectTransform), typeof(TovanText));
        element.Transform.SetParent(canvas.Transform, keepWorldPose: false);
        _text = element.GetComponent<TovanText>()!;
        _text.Size = 30;
        _text.Wraps = true;
    }

    [Theory]
    [InlineData("سيارة")]
    [InlineData("فاز Mara بـ 25 نقطة")] // a Latin name and a number inside
    public void A_text_in_reading_order_is_left_to_the_layout(string text)
    {
        _text.Value = text;
        _text.FixMultiLine(autoAlignLeftOrRight: true);
        Assert.Equal(text, _text.Value);
        Assert.Equal(TextAlignment.TopRight, _text.Alignment);
    }

    [Fact]
    public void A_text_in_display_order_is_broken_so_that_its_first_words_stand_on_top()
    {
        string[] words = ["واحد", "اثنان", "ثلاثة", "أربعة", "خمسة", "ستة"];
        string shown = ArabicSupport.Fix(string.Join(' ', words));
        _text.Value = shown;
        ((RectTransform)_text.Transform).Width = 200;
        _text.FixMultiLine();

        string[] lines = _text.Value.Split('\n');
        Assert.InRange(lines.Length, 2, 5);

        // Each line reads from its right end; together they are the sentence.
        Assert.Equal(shown.Split(' ').Reverse(), lines.SelectMany(static line => line.Split(' ').Reverse()));
        Assert.Equal(lines.Length, _text.Layout.Lines.Count);
    }

    [Fact]
    public void Digits_of_converted_names_are_eastern_and_latin_words_stay_readable()
    {
        string shown = ArabicSupport.Fix("لاعب 25 Mara");
        Assert.Contains("٢٥", shown);
        Assert.StartsWith("Mara", shown);
    }

    [Fact]
    public void English_stays_as_it_is()
    {
        _text.Value = "One\ntwo";
        _text.FixMultiLine(autoAlignLeftOrRight: true);
        _text.FixEllipsis();
        Assert.Equal("One\ntwo", _text.Value);
        Assert.Equal(TextAlignment.TopLeft, _text.Alignment);
    }
}
