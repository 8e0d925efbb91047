/*
 * Runs a recycling list of a thousand rows in a window of 400 by 600 and checks reuse of cells and
 * single choice. The constructor registers the cell type, provides its template and loader, builds
 * the grid, fills the list and runs one frame, so each test starts with cells on screen. A click
 * goes from the cell's event to the list, which changes the choice and reports it to _clicks.
 */
using System.Globalization;
using QaviBind;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Content;
using Tovan.Engine.Interface;

namespace Tovan.UI.Tests;

public sealed class LoopScrollTests : FreshWorld
{
    private const string Cell =
        """
        <box name="FriendCell" w="400" h="100">
          <component package="Friend"><event>EventOnClick</event></component>
          <text name="Txt" at="fill" />
        </box>
        """;

    private readonly SourcedGrid _grid;
    private readonly QaviLoopScroll<string, FriendCell> _list;
    private readonly List<string> _clicks = [];

    public LoopScrollTests()
    {
        // The counter is static and would carry over from the test before, so it is cleared ahead
        // of the first cell.
        FriendCell.Made = 0;
        UIBindHelper.Reset();
        // The names must agree: Friend and FriendCell with the template above, and ResPath with
        // the location provided below. InitAllBind comes after the list is set, as it works on
        // these entries.
        UIBindHelper.UIBinds = [new UIBindVo { CodeType = typeof(BaseComponent), BaseType = typeof(FriendCell), CreatorType = typeof(FriendCell), PkgName = "Friend", ResName = "FriendCell", ResPath = "FriendCell" }];
        UIBindHelper.InitAllBind();
        Assets.Provide("FriendCell", static () => ContentReader.ReadTemplate(Cell, "FriendCell.xml"));
        QaviLoadDI.LoadAssetFunc = static (_, location, type) => (Assets.Load(type, location), 0);

        SceneObject canvas = new("Canvas", typeof(RectTransform), typeof(Canvas));
        SceneObject view = SceneObject.Instantiate(ContentReader.ReadTemplate("""<cells name="List" w="400" h="600" cell="400 100" columns="1"><RecycledGrid enabled="false" /></cells>""", "List.xml")!.Root, canvas.Transform);
        // The view's own grid is removed at once, so that SourcedGrid takes its place as the only
        // grid of the list.
        EngineObject.DestroyNow(view.GetComponent<RecycledGrid>());
        _grid = view.AddComponent<SourcedGrid>();
        _grid.CellSize = new System.Numerics.Vector2(400, 100);
        _grid.FixedCount = 1;
        _list = new QaviLoopScroll<string, FriendCell>(_grid, static (_, data, item, isChosen) => item.Show(data, isChosen))
            .SetOnClickInfo("EventOnClick", (index, _, _, isChosen) => _clicks.Add($"{index} {isChosen}"));
        _list.SetDataRefresh([.. Enumerable.Range(0, 1000).Select(static i => i.ToString(CultureInfo.InvariantCulture))]);
        FrameLoop.RunFrame(0.02);
    }

    public override void Dispose()
    {
        // The bindings are static as well and must not reach the next test.
        UIBindHelper.Reset();
        base.Dispose();
    }

    [Fact]
    public void A_thousand_rows_scroll_without_a_new_one()
    {
        _list.ScrollToCellWithinTime(500, 0.5f);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        // Six rows of 100 fill the height of 600, so 6 to 9 cells leave room for a few spare ones.
        // The count is taken while the list is moving.
        int made = FriendCell.Made;
        // A hundred frames make 2 seconds, well past the 0.5 that the scroll takes.
        for (int i = 0; i < 100; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.InRange(made, 6, 9);
        Assert.Equal(made, FriendCell.Made);
        Assert.Equal("500", _list.GetShowData()[0]);
        Assert.Equal("500", _list.GetItemByIndex(500)!.Text);
        // Row 3 is far off screen and has no cell.
        Assert.Null(_list.GetItemByIndex(3));
    }

    [Fact]
    public void One_entry_is_chosen_at_a_time_and_stays_so_off_the_screen()
    {
        _list.GetItemByIndex(3)!.Click();
        _list.GetItemByIndex(5)!.Click();
        // Choosing 5 first reports that 3 is given up, then that 5 is taken.
        Assert.Equal(["3 True", "3 False", "5 True"], _clicks);

        _list.RefillCells(200);
        FrameLoop.RunFrame(0.02);
        _list.GetItemByIndex(201)!.Click();
        Assert.Equal("201 True", _clicks[^1]);
        // Row 5 was chosen when it left the screen, and it is still given up by a click on 201.
        Assert.Equal([201], _list.GetSelectIndex());
    }

    private sealed class FriendCell : BaseComponent
    {
        public FriendCell() => Made++;

        public static int Made { get; set; }

        public string Text { get; private set; } = "";

        public void Show(string data, bool isChosen) => Text = data;

        /// <summary>
        /// The event is found by the name that the template and SetOnClickInfo use; a change in one
        /// place must be made in all three.
        /// </summary>
        public void Click() => EventTable.FindEvent<UIEventP0>("EventOnClick")!.Invoke();
    }
}
