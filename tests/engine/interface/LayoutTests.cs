/*
 * Builds small element trees from markup and compares the resulting rectangles with numbers worked
 * out by hand. A Sheet is already laid out once constructed; after a change, Run or LayoutNow has
 * to be called before the new places are read. Place gives x, y, width and height of an element,
 * measured from the top left of the named container and rounded to one decimal.
 */
using System.Numerics;
using Tovan.Engine.Interface;

namespace Tovan.Engine.Tests.Interface;

public class LayoutTests
{
    [Fact]
    public void A_row_shares_its_room_and_passes_over_who_takes_no_part()
    {
        // The padding takes 10 at each side and 20 above and below, leaving 980 by 60. A with its
        // right margin and two gaps use 125 of the width, and the other 855 are split 1 to 3:
        // 213.75 for B, 641.25 for C. Hidden and Badge take neither room nor a gap.
        Sheet sheet = new("""
            <row name="Row" w="1000" h="100" pad="10 20" gap="10">
              <box name="A" w="100" h="40" m="0 0 5 0" />
              <box name="Hidden" w="300" h="40" active="false" />
              <box name="B" w="0" grow="1" />
              <box name="Badge" at="top-right" w="20" h="20" />
              <box name="C" w="0" grow="3" h="60" />
            </row>
            """);

        Assert.Equal("10 30 100 40", sheet.Place("A", "Row"));
        Assert.Equal("125 20 213.8 60", sheet.Place("B", "Row"));
        Assert.Equal("348.8 20 641.3 60", sheet.Place("C", "Row"));
        Assert.Equal("980 0 20 20", sheet.Place("Badge", "Row"));

        // Hidden now takes 300 and A nothing, so 980 - 300 - 20 leaves 660, of which B gets a
        // quarter, 165.
        sheet.Rect("Hidden").SceneObject.SetActive(true);
        EngineObject.Destroy(sheet.Rect("A").SceneObject);
        sheet.Run();

        Assert.Equal("10 30 300 40", sheet.Place("Hidden", "Row"));
        Assert.Equal("320 20 165 60", sheet.Place("B", "Row"));
    }

    [Fact]
    public void Where_room_is_missing_long_texts_give_way_and_what_was_given_a_size_keeps_it()
    {
        // A and B keep 80 and 60, so the text is cut to the remaining 60 and B starts at 140.
        Sheet sheet = new("""<row name="Row" w="200" h="50"><box name="A" w="80" grow="1" /><text name="T" grow="1" ellipsis="true">A text that is longer than the row</text><box name="B" w="60" /></row>""");
        Assert.Equal("0 0 80 50", sheet.Place("A", "Row"));
        Assert.Equal("140 0 60 50", sheet.Place("B", "Row"));
    }

    [Fact]
    public void A_column_is_as_high_as_its_wrapped_text_in_the_very_call_that_sets_it()
    {
        Sheet sheet = new("""<col name="Card" w="300" pad="20"><text name="Text" wrap="true">One line</text></col>""");
        // Twice the padding of 20 plus one line of 39; three lines make 40 + 117 = 157.
        Assert.Equal(79, sheet.Rect("Card").Height);

        sheet.Part<Text>("Text").Value = "Three lines of words that do not fit into one";
        // Only the card is laid out here, without a run of the whole sheet, and its height must be
        // right as soon as the call returns.
        sheet.Rect("Card").LayoutNow();

        Assert.Equal(3, sheet.Part<Text>("Text").Layout.Lines.Count);
        Assert.Equal(157, sheet.Rect("Card").Height);
    }

    [Fact]
    public void A_column_places_its_texts_and_a_scrolled_page_its_children()
    {
        Sheet sheet = new("""
            <col name="Col" w="400" align="centre"><text name="Title">Title</text><box name="Line" h="4" /></col>
            <scroll name="Down" w="420" h="100" gap="10" pad="5"><box name="D1" h="50" /><box name="D2" h="50" /></scroll>
            <scroll name="Across" w="400" h="100" gap="10" across="true"><box name="A1" w="300" h="50" /><box name="A2" w="300" h="50" /></scroll>
            """);
        Engine.Maths.Rect title = sheet.Rect("Col").BoundsOf(sheet.Rect("Title"));
        Assert.Equal(200, title.Centre.X, 0.01);
        Assert.InRange(title.Width, 50, 100);
        Assert.Equal(400, sheet.Rect("Line").Width);
        // D2 starts at 5 + 50 + 10 = 65. Children that together exceed the page keep their size,
        // since the page scrolls.
        Assert.Equal("5 65 390 50", sheet.Place("D2", "Down"));
        Assert.Equal("310 25 300 50", sheet.Place("A2", "Across"));
    }

    [Fact]
    public void Groups_and_grids_can_be_changed_while_they_stand()
    {
        Sheet sheet = new("""
            <row name="Row" w="300" h="50" align="right top"><box name="A" w="50" h="20" /><box name="B" w="70" h="20" /></row>
            <grid name="Grid" w="330" cell="100 40" gap="10 5"><box name="G0" /><box name="G1" /><box name="G2" /><box name="G3" /></grid>
            """);
        // Aligned right, A starts at 300 - 50 - 70 = 180. Three cells and two gaps need 320 of the
        // 330, so four boxes fill two rows: 40 + 5 + 40 = 85.
        Assert.Equal("180 0 50 20", sheet.Place("A", "Row"));
        Assert.Equal((3, 85f), (sheet.Part<GridLayout>("Grid").ColumnCount, sheet.Rect("Grid").Height));

        RowLayout row = sheet.Part<RowLayout>("Row");
        (row.IsReversed, row.Alignment, row.Spacing) = (true, ChildAlignment.LowerLeft, 5);
        sheet.Part<GridLayout>("Grid").FixedColumns = 2;
        sheet.Run();

        // Reversed, B comes first with 70, then the gap of 5, then A at 75; the lower edge puts it
        // at 50 - 20 = 30.
        Assert.Equal("75 30 50 20", sheet.Place("A", "Row"));
        Assert.Equal("110 45 100 40", sheet.Place("G3", "Grid"));
    }

    [Fact]
    public void Window_points_lead_into_turned_and_scaled_elements()
    {
        Sheet sheet = new("""<box name="A" at="centre" w="200" h="100" turn="90" zoom="2" />""");
        Vector2 middle = new(640, 360);

        // Zoom halves the 100 to 50, and the quarter turn makes the window's vertical the
        // element's horizontal, here towards negative x.
        Assert.True(sheet.Rect("A").TryScreenToLocal(middle + (new Vector2(0, 100) * Canvas.Scale), out Vector2 local));
        Assert.Equal(-50, local.X, 0.01);
        // Turned and doubled, the box reaches 200 from its middle vertically but only 100
        // sideways, so 199 is just inside and 101 just outside.
        Assert.True(sheet.Rect("A").ContainsScreenPoint(middle + (new Vector2(0, 199) * Canvas.Scale)));
        Assert.False(sheet.Rect("A").ContainsScreenPoint(middle + (new Vector2(101, 0) * Canvas.Scale)));
    }
}
