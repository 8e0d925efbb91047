using System.Numerics;
using Tovan.Engine.Content;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Tests.Interface;

public sealed class LayoutWordTests : IDisposable
{
    private static readonly LanguageSource s_texts = new();

    public LayoutWordTests()
    {
        s_texts.Import("Key\tEnglish [en]\tArabic [ar]\n");
        Localisation.AddSource(s_texts);
    }

    public void Dispose()
    {
        Localisation.CurrentLanguage = "";
        Localisation.RemoveSource(s_texts);
        ContentReader.KeepsSamples = false;
    }

    [Theory]
    [InlineData("<row name='In' w='600'><text name='A' most='100' size='30'>A long message for a pill</text></row>", "0 0 100 39")]
    [InlineData("<row name='In' w='300'><box name='A' h='10' shrink='true'><box w='280' h='5' /></box><box w='100' h='10' /></row>", "0 0 200 10")]
    [InlineData("<row name='In' w='300'><box name='A' h='10' shrink='true'><box w='80' h='5' /></box><box w='100' h='10' /></row>", "0 0 80 10")]
    [InlineData("<box name='In' w='600' h='200'><box name='A' at='left' aspect='1.5' /></box>", "0 0 300 200")]
    [InlineData("<grid name='In' w='210' cell='100 50' gap='10 10' from='bottom-left'><box name='A' /><box /><box /></grid>", "0 60 100 50")]
    public void Elements_keep_to_their_limits_and_proportions(string layout, string place)
    {
        Sheet sheet = new(layout);
        Assert.Equal(place, sheet.Place("A", "In"));
    }

    [Fact]
    public void A_copy_moved_along_one_axis_stays_where_its_template_put_it_on_the_other()
    {
        using ContentFolder folder = new(("Dot.xml", "<box at='centre' x='40' y='30' w='10' h='10' />"));
        Sheet sheet = new("<box name='In' w='100' h='100'><use of='Dot' name='A' y='-20' /></box>");
        Assert.Equal("85 25 10 10", sheet.Place("A", "In"));
    }

    [Fact]
    public void A_copy_can_be_filled_inside_and_samples_are_for_looking_only()
    {
        using ContentFolder folder = new(("Card.xml", "<col><row name='Head' /></col>"));
        const string layout = "<use of='Card' name='A'><into name='Head' h='44'><box name='New' w='5' h='5' /><box name='Sample' sample='true' /></into></use>";
        Sheet sheet = new(layout);
        Assert.Equal((44, "Head", true), (sheet.Rect("Head").Height, sheet.Rect("New").Parent!.Name, sheet.Rect("Sample") is null));
        ContentReader.KeepsSamples = true;
        Assert.NotNull(new Sheet(layout).Rect("Sample"));
    }

    [Fact]
    public void A_few_cells_stand_in_the_middle_and_something_can_stand_beside_the_rows()
    {
        Sheet sheet = new("<cells name='List' w='500' h='300' cell='100 100' gap='20' align='centre middle'><box name='Cell' /><text name='Count' fixed='true' at='top-left'>3</text></cells>");
        RecycledGrid grid = sheet.Part<RecycledGrid>("List");
        grid.Init(2, static (g, _, _, _) => g.NewRow("Cell"));
        sheet.Run();
        Assert.Equal("130 100 100 100", Place(0));
        Assert.Equal("250 100 100 100", Place(1));
        Assert.Equal("List", sheet.Rect("Count").Parent!.Name);

        string Place(int index)
        {
            Rect cell = ((RectTransform)grid.Content.Parent!).BoundsOf(grid.ShownAt(index).Rect);
            Rect view = grid.Scroll.View.Rect;
            return FormattableString.Invariant($"{cell.X - view.X:0} {view.YMax - cell.YMax:0} {cell.Width:0} {cell.Height:0}");
        }
    }

    [Fact]
    public void In_Arabic_the_screen_runs_from_right_to_left_but_for_what_keeps_its_sides()
    {
        Sheet sheet = new("""
            <button name='Back' at='top-left' w='100' h='100' />
            <slider name='Volume' at='middle-left' w='400' h='60' />
            <box name='Map' at='bottom-left' w='400' h='400' mirror='false'><button name='Harbour' keys='H' at='top-left' w='50' h='50' /></box>
            """);
        float unit = Canvas.Scale;
        Vector2 left = new(50 * unit, 720 - (50 * unit));
        Assert.Equal("Back", Canvases.FindFirst(left)!.Name);

        Localisation.CurrentLanguage = "Arabic";
        sheet.Run();
        Vector2 right = new(1280 - left.X, left.Y);
        Assert.Equal(("Back", null), (Canvases.FindFirst(right)!.Name, Canvases.FindFirst(left)?.Name));

        // The map lies on the right now; its harbour is still at its upper left.
        Vector2 harbour = new(1280 - (375 * unit), 375 * unit);
        Assert.Equal("Harbour", Canvases.FindFirst(harbour)?.Name);
        Assert.True(sheet.Rect("Harbour").TryScreenToLocal(harbour, out Vector2 local));
        Assert.InRange((local - sheet.Rect("Harbour").Rect.Centre).Length(), 0, 1);

        // Its key reaches it there, and what points at it finds it.
        int visits = 0;
        sheet.Part<Button>("Harbour").Clicked.Add(() => visits++);
        Input.Feed.Press(Key.H);
        sheet.Run();
        Input.Feed.Release(Key.H);
        sheet.Run();
        Assert.Equal(1, visits);
        Vector2 shown = sheet.Canvas.Rect.BoundsOf(sheet.Rect("Harbour")).Centre;
        Assert.InRange((sheet.Canvas.WorldToScreen(sheet.Canvas.Rect.TransformPoint(new Vector3(shown, 0))) - harbour).Length(), 0, 1);

        // More is further to the left.
        sheet.Press(new Vector2(1280 - (300 * unit), sheet.Middle("Volume").Y));
        Assert.InRange(sheet.Part<Slider>("Volume").Value, 0.7f, 0.8f);
    }

    [Fact]
    public void What_lies_outside_a_round_mask_cannot_be_pressed()
    {
        Sheet sheet = new("<box name='Map' at='top-left' w='400' h='400' radius='-1' mask='true'><button name='Sand' at='fill' /></box>");
        float unit = Canvas.Scale;
        Assert.Equal("Sand", Canvases.FindFirst(new Vector2(200 * unit, 720 - (200 * unit)))?.Name);
        Assert.NotEqual("Sand", Canvases.FindFirst(new Vector2(30 * unit, 720 - (30 * unit)))?.Name);
    }

    [Fact]
    public void An_element_that_a_clip_moves_before_its_first_layout_comes_to_rest_in_its_place()
    {
        Sheet sheet = new("<row name='In' w='400' h='100'><box w='100' /><box name='A' w='50' h='100' /></row>");
        Motion.ClipTrack track = new() { Property = Motion.ClipProperty.OffsetX, Curve = Motion.Curve.Parse("0 160; 0.1 0") };
        SceneObject late = sheet.Add("<box name='Late' at='right' w='80'><box /></box>");
        Motion.Animator animator = late.AddComponent<Motion.Animator>();
        animator.Sheet = new Motion.AnimationSheet { Clips = [new Motion.AnimationClip { Name = "In", Tracks = [track] }] };
        animator.Play("In");
        late.Transform.SetParent(sheet.Rect("In"), keepWorldPose: false);
        sheet.Run(20);
        Assert.Equal("320 0 80 100", sheet.Place(late.Name, "In"));
    }
}
