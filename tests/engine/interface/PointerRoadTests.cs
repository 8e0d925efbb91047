using System.Numerics;
using Tovan.Engine.Interface;

namespace Tovan.Engine.Tests.Interface;

public class PointerRoadTests
{
    private const string TwoButtons = """
        <row at="bottom" h="200" gap="100">
          <button name="Left" w="300" h="200" fill="ink"><img name="Arrow" src="back" w="50" h="50" /></button>
          <button name="Right" w="300" h="200" fill="ink" />
        </row>
        """;

    private readonly List<string> _said = [];

    private Sheet Watch(string screen, params string[] buttons)
    {
        Sheet sheet = new(screen);
        foreach (string name in buttons)
        {
            Button button = sheet.Part<Button>(name);
            button.Entered.Add(() => _said.Add(name + " enter"));
            button.Down.Add(() => _said.Add(name + " down"));
            button.Up.Add(() => _said.Add(name + " up"));
            button.Clicked.Add(() => _said.Add(name + " click"));
            button.Exited.Add(() => _said.Add(name + " exit"));
        }

        return sheet;
    }

    private void Heard(string expected)
    {
        Assert.Equal(expected, string.Join(", ", _said));
        _said.Clear();
    }

    [Fact]
    public void A_press_goes_through_the_icon_to_its_button_and_back_in_order()
    {
        Sheet sheet = Watch(TwoButtons, "Left", "Right");
        Input.Feed.MovePointer(sheet.Middle("Arrow"));
        sheet.Run(2);
        Heard(""); // a free mouse steers nothing

        sheet.Press(sheet.Middle("Arrow"));
        Heard("Left enter, Left down");
        sheet.Release(sheet.Middle("Arrow"));
        Heard("Left up, Left click, Left exit");
    }

    [Fact]
    public void A_finger_slides_from_one_button_to_the_next_while_the_first_keeps_its_release()
    {
        Sheet sheet = Watch(TwoButtons, "Left", "Right");
        sheet.Press(sheet.Middle("Left"));
        sheet.Press(sheet.Middle("Right"));
        Heard("Left enter, Left down, Left exit, Right enter");

        sheet.Release(sheet.Middle("Right"));
        Heard("Left up, Right exit");
    }

    [Fact]
    public void Hiding_the_screen_of_a_held_button_lets_it_go_once()
    {
        Sheet sheet = Watch(TwoButtons, "Left");
        Vector2 left = sheet.Middle("Left");
        sheet.Press(left);
        _said.Clear();

        sheet.Screen.SetActive(false);
        Heard("Left up, Left exit");
        sheet.Release(left);
        sheet.Screen.SetActive(true);
        sheet.Run();
        Heard("");

        // Also when it is back before the finger has left.
        sheet.Press(left);
        sheet.Screen.SetActive(false);
        sheet.Run();
        sheet.Screen.SetActive(true);
        sheet.Run();
        Heard("Left enter, Left down, Left up, Left exit, Left enter");
        sheet.Release(left);
        Heard("Left click, Left exit");
        sheet.Press(left);
        sheet.Release(left);
        Heard("Left enter, Left down, Left up, Left click, Left exit");
    }

    [Fact]
    public void Two_fingers_press_two_buttons()
    {
        Sheet sheet = Watch(TwoButtons, "Left", "Right");
        sheet.Press(sheet.Middle("Left"));
        sheet.Press(sheet.Middle("Right"), finger: 1);
        sheet.Release(sheet.Middle("Left"));
        Heard("Left enter, Left down, Right enter, Right down, Left up, Left click, Left exit");
    }

    [Fact]
    public void Scrolling_takes_the_press_away_from_a_button_in_the_list()
    {
        Sheet sheet = Watch("""
            <scroll name="List" at="top-left" w="400" h="400">
              <button name="First" h="300" fill="ink" /><button name="Second" h="300" fill="ink" /><button name="Third" h="300" fill="ink" />
            </scroll>
            """, "First");
        Vector2 start = sheet.Middle("First");
        sheet.Press(start);
        sheet.Press(start + new Vector2(0, 60));
        Heard("First enter, First down, First up");

        sheet.Press(start + new Vector2(0, 80));
        sheet.Release(start + new Vector2(0, 80));
        Assert.DoesNotContain("First click", _said);
        Assert.InRange(sheet.Part<ScrollView>("List").Offset.Y, 20 / Canvas.Scale, 250);
    }

    [Theory]
    [InlineData("<box at='fill' fill='ink' hit='false' />", true)] // lets hits through
    [InlineData("<box at='fill' fill='ink' />", false)]
    [InlineData("<box at='fill' fill='ink' alpha='0' />", false)] // not seen, but still there
    [InlineData("<catch at='fill' />", false)]
    [InlineData("<box at='fill' mask='true' m='0 0 0 400'><box at='fill' m='0 0 0 -400' fill='ink' /></box>", true)] // masked away there
    [InlineData("<box at='fill' fill='ink' active='false' />", true)]
    public void What_lies_in_front_decides_whether_a_button_is_reached(string cover, bool isReached)
    {
        Sheet sheet = Watch(TwoButtons + cover, "Left");
        sheet.Click("Left");
        Assert.Equal(isReached, _said.Contains("Left click"));
    }

    [Fact]
    public void A_group_can_stay_clickable_while_all_others_are_hidden_and_frozen()
    {
        Sheet sheet = Watch(TwoButtons, "Left", "Right");
        CanvasGroup all = sheet.Screen.AddComponent<CanvasGroup>();
        (all.Alpha, all.IsInteractable, all.CatchesHits) = (0, false, false);
        sheet.Rect("Right").SceneObject.AddComponent<CanvasGroup>().IgnoresParents = true;

        sheet.Click("Left");
        sheet.Click("Right");

        Heard("Right enter, Right down, Right up, Right click, Right exit");
    }

    [Fact]
    public void A_click_beside_everything_is_noticed_also_while_time_stands_still()
    {
        Sheet sheet = Watch(TwoButtons, "Left");
        int outside = 0;
        PointerRoad.ClickedOutside += () => outside++;
        Clock.TimeScale = 0;

        sheet.Click("Left");
        sheet.Press(new Vector2(640, 700));
        Assert.False(PointerRoad.IsHeldByInterface(0));
        sheet.Release(new Vector2(640, 700));

        Assert.Equal(1, outside);
        Heard("Left enter, Left down, Left up, Left click, Left exit");
    }

    [Fact]
    public void The_front_canvas_is_asked_first_and_all_elements_can_be_listed()
    {
        Sheet sheet = Watch("""
            <button name="Back" at="centre" w="300" h="300" fill="ink"><Canvas hasOwnOrder="true" order="2" /></button>
            <button name="Front" at="centre" w="200" h="200" fill="ink"><Canvas hasOwnOrder="true" order="9" /></button>
            <button name="Plain" at="centre" w="400" h="400" fill="ink" />
            """, "Back", "Front", "Plain");
        List<RectTransform> found = [];
        Canvases.FindAll(new Vector2(640, 360), found);

        Assert.Equal(["Front", "Back", "Plain"], found.Select(static r => r.Name));
        sheet.Click("Front");
        Assert.All(_said, static s => Assert.StartsWith("Front", s));
    }

    [Fact]
    public void Listeners_may_come_and_go_inside_their_own_call()
    {
        Sheet sheet = new(TwoButtons);
        Listeners clicked = sheet.Part<Button>("Left").Clicked;
        void Second() => _said.Add("second");
        void First()
        {
            _said.Add("first");
            clicked.Remove(First);
            clicked.Remove(Second);
            clicked.Add(Second);
            throw new InvalidOperationException("a broken listener stops nobody");
        }

        clicked.Add(First);
        clicked.Add(() => _said.Add("bound"));
        clicked.Add(Second);
        sheet.Click("Left");
        Heard("first, bound, second");
        sheet.Part<Button>("Left").Click();
        Heard("bound, second");
    }
}
