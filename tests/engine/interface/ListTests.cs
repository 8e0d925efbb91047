using System.Numerics;
using Tovan.Engine.Interface;

namespace Tovan.Engine.Tests.Interface;

public class ListTests
{
    private const string Chat = """
        <list name="List" at="top-left" w="400" h="300" gap="10">
          <col name="Short" h="50" /><col name="Long"><text name="Says" wrap="true" /></col>
        </list>
        """;

    private readonly HashSet<SceneObject> _made = [];

    private ListRow Fill(RecycledList list, int index)
    {
        ListRow row = list.NewRow(index % 10 == 9 ? "Long" : "Short");
        if (row.Template == "Long")
        {
            row.Rect.Find("Says")!.GetComponent<Text>()!.Value = string.Concat(Enumerable.Repeat("many words ", 10 + index % 7));
        }

        _made.Add(row.Object);
        row.IsInitialised = true;
        return row;
    }

    private static string Shown(RecycledView list) => string.Join(" ", Enumerable.Range(0, list.ShownCount).Select(i => list.ShownAt(i).Index));

    [Fact]
    public void Ten_thousand_rows_need_a_handful_of_objects()
    {
        Sheet sheet = new(Chat);
        RecycledList list = sheet.Part<RecycledList>("List");
        list.SetCount(10_000); // before it is initialised
        list.Init(list.Count, Fill);
        Assert.Equal("0 1 2 3 4", Shown(list));
        Assert.Equal(new Engine.Maths.Rect(-190, 100, 380, 50), list.Scroll.View.BoundsOf(list.ShownAt(0).Rect));

        for (int i = 0; i < 200; i++)
        {
            Input.Feed.MovePointer(sheet.Middle("List"));
            Input.Feed.Roll(-3);
            sheet.Run();
        }

        Assert.True(list.ShownAt(0).Index > 500);
        Assert.InRange(_made.Count, 5, 12);
    }

    [Fact]
    public void The_end_is_reached_inside_the_call_whatever_the_heights()
    {
        Sheet sheet = new(Chat);
        RecycledList list = sheet.Part<RecycledList>("List");
        list.Init(1000, Fill);

        list.MoveTo(list.Count);
        Assert.Equal(999, list.ShownAt(list.ShownCount - 1).Index);
        Assert.Equal(300, Bottom(list, 999), 0.5);

        list.MoveTo(500, offset: 20);
        Assert.Equal(20, Bottom(list, 500) - 50, 0.5);
        Assert.Null(list.ShownByIndex(400));
    }

    [Fact]
    public void Rows_that_come_in_from_above_push_nothing()
    {
        Sheet sheet = new(Chat);
        RecycledList list = sheet.Part<RecycledList>("List");
        list.Init(100, Fill);
        list.MoveTo(50);
        for (float way = 0; way < 400; way += 7)
        {
            ListRow first = list.ShownAt(1);
            int index = first.Index;
            float before = Bottom(list, index);
            list.ContentOffset -= 7;
            Assert.Equal(before + 7, Bottom(list, index), 0.5);
        }

        // A leap leaves no hole at the top, though the rows up there are lower than guessed.
        list.MoveTo(88);
        list.ContentOffset -= 250;
        ListRow top = list.ShownAt(0);
        Assert.InRange(Bottom(list, top.Index) - top.Rect.Height, -top.Rect.Height, 0.5);
    }

    [Fact]
    public void A_new_count_keeps_or_resets_the_position()
    {
        Sheet sheet = new(Chat);
        RecycledList list = sheet.Part<RecycledList>("List");
        list.Init(100, Fill);
        list.MoveTo(40);
        list.SetCount(101, resetsPosition: false);
        Assert.Equal(40, list.ShownAt(0).Index);
        list.SetCount(3, resetsPosition: false);
        Assert.Equal("0 1 2", Shown(list));
        list.SetCount(0);
        Assert.Equal("", Shown(list));
    }

    [Fact]
    public void A_grid_gives_row_and_column_and_a_shelf_snaps_to_an_entry()
    {
        Sheet sheet = new("""
            <cells name="Grid" at="top-left" w="420" h="250" gap="10" columns="3" cell="100 100"><box name="Cell" /></cells>
            <list name="Shelf" at="bottom-left" w="400" h="100" across="true" snaps="true"><box name="Card" w="150" h="100" /></list>
            """);
        RecycledGrid grid = sheet.Part<RecycledGrid>("Grid");
        List<string> asked = [];
        grid.Init(20, (g, index, row, column) =>
        {
            asked.Add($"{index}:{row}/{column}");
            return g.NewRow("Cell");
        });
        Assert.Equal("0:0/0 1:0/1 2:0/2 3:1/0 4:1/1 5:1/2 6:2/0 7:2/1 8:2/2", string.Join(" ", asked));

        RecycledList shelf = sheet.Part<RecycledList>("Shelf");
        int snapped = -1;
        shelf.Snapped.Add(i => snapped = i);
        shelf.Init(30, (l, _) => l.NewRow("Card"));
        Vector2 from = sheet.Middle("Shelf");
        sheet.Press(from);
        for (int i = 1; i <= 10; i++)
        {
            sheet.Press(from - new Vector2(i * 10, 0));
        }

        sheet.Run(20);
        sheet.Release(from - new Vector2(100, 0));
        sheet.Run(60);
        Assert.Equal(1, snapped);
        Assert.Equal(150, shelf.ContentOffset, 0.1);
    }

    [Fact]
    public void A_glide_arrives_also_where_pages_are_longer_than_guessed()
    {
        Sheet sheet = new("""<list name="Pages" across="true" snaps="true" at="top-left" w="400" h="200"><box name="Page" w="400" /></list>""");
        RecycledList pages = sheet.Part<RecycledList>("Pages");
        pages.Init(3, static (list, _) => list.NewRow("Page"));
        pages.GlideTo(1);
        sheet.Run(60);
        Assert.Equal(400, pages.ContentOffset, 0.1);
    }

    /// <summary>Distance of a row's lower edge from the top of the view.</summary>
    private static float Bottom(RecycledList list, int index)
    {
        RectTransform view = list.Scroll.View;
        return view.Rect.YMax - view.BoundsOf(list.ShownByIndex(index)!.Rect).Y;
    }
}
