/*
 * Checks how XML templates become scene objects: fields, lists, records, references between nodes,
 * nested templates and their overrides. The small component and record types at the top offer one
 * field for each kind of value the reader must fill. Each test writes its files to a temporary
 * content folder, loads them as a template and looks at the built tree and the complaints logged.
 * Faulty input must give a complaint with file and line, and leave the rest of the template
 * standing.
 */
using System.Numerics;
using Tovan.Engine.Content;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Tests.Content;

public class ContentReaderTests
{
    /// <summary>
    /// The files write both "left" and "Right", so names are matched without regard to case.
    /// </summary>
    public enum Side { Left, Right }

    /// <summary>
    /// The attribute lets the reader fill this type from nested elements; Screw lacks it and is
    /// refused.
    /// </summary>
    [ContentRecord]
    public sealed class Tyre
    {
        public float Grip = 1;
        public string Kind = "plain";
    }

    public sealed class Screw
    {
        public float Length;
    }

    public sealed class Axle : Component
    {
        public float Width;
        public Colour Paint;
        public Side Side;
        public Vector3[] Bolts = [];
        public List<Tyre> Tyres = [];
        public Tyre Spare = new() { Kind = "spare" };
        public Screw? Screw;
        public Dictionary<string, int> Wear = [];
        public Transform? Target;
        public Axle[] Partners = [];
        public SceneObject? Original;
        public bool WasFilledWhenCreated;

        /// <summary>
        /// Remembers whether the width was already there, as a component may rely on its fields
        /// when it is created.
        /// </summary>
        protected override void OnCreated() => WasFilledWhenCreated = Width > 0;
    }

    /// <summary>
    /// The rim's target ".." is its parent node, so in every use of the template it must lead to
    /// that use's own wheel.
    /// </summary>
    private const string Wheel = """
        <template name="Wheel">
          <Axle width="0.2" />
          <object name="Rim" at="0 0.5 0"><Axle side="left" target=".." /></object>
        </template>
        """;

    [Fact]
    public void A_template_is_built_with_all_its_fields_and_references_between_its_nodes()
    {
        using ContentFolder folder = new(
            ("cars/Wheel.xml", Wheel),
            ("cars/Car.xml", """
                <template name="Car" layer="CarBody">
                  <object name="Hull" at="0 2 0" turn="90" scale="2" tag="Player" active="false">
                    <Axle width="1.5" paint="#FF0000" side="Right" bolts="1 2 3; 4 5 6" target="../FL/Rim" partners="/FL; /FL/Rim" original="template:cars/Wheel">
                      <Tyres><Tyre grip="2" /><Tyre kind="slick" /></Tyres>
                      <Spare grip="0.5" />
                      <Wear><Entry key="front" value="3" /></Wear>
                    </Axle>
                  </object>
                  <use of="cars/Wheel" name="FL" at="-1 0 0" width="0.3" Rim.side="Right" Rim.at="0 1 0" />
                </template>
                """));

        SceneObject car = Assets.Load<Template>("cars/Car")!.Instantiate();

        Assert.Empty(folder.Complaints);
        SceneObject hull = car.Transform.Find("Hull")!.SceneObject;
        Axle axle = hull.GetComponent<Axle>()!;
        Assert.False(hull.ActiveSelf);
        Assert.Equal(90, hull.Transform.LocalEulerAngles.Y, 3);
        Assert.Equal(("Player", Layers.CarBody, new Vector3(0, 2, 0), new Vector3(2)), (hull.Tag, hull.Layer, hull.Transform.LocalPosition, hull.Transform.LocalScale));
        // Semicolons separate the elements of an array: "1 2 3; 4 5 6" gives two vectors, and the
        // second is checked.
        Assert.Equal((1.5f, Side.Right, new Vector3(4, 5, 6), new Colour(1, 0, 0)), (axle.Width, axle.Side, axle.Bolts[1], axle.Paint));
        // What a Tyre element leaves out keeps its initial value: "plain" for the first, a grip of
        // 1 for the second.
        Assert.Equal([(2f, "plain"), (1f, "slick")], axle.Tyres.Select(t => (t.Grip, t.Kind)));
        // Spare is filled in place: its grip becomes 0.5 while "spare" remains from the field's
        // initialiser.
        Assert.Equal((0.5f, "spare", 3), (axle.Spare.Grip, axle.Spare.Kind, axle.Wear["front"]));

        Transform wheel = car.Transform.Find("FL")!;
        Transform rim = wheel.Find("Rim")!;
        // The path starts at Hull and leads to a node that stands later in the file, so references
        // can only be resolved once the nodes exist.
        Assert.Same(rim, axle.Target);
        Assert.Same(wheel, rim.GetComponent<Axle>()!.Target);
        // A leading slash starts at the root of the template, here the car.
        Assert.Equal([wheel.GetComponent<Axle>()!, rim.GetComponent<Axle>()!], axle.Partners);
        // A "template:" reference gives the loaded template's own root, not a copy.
        Assert.Same(Assets.Load<Template>("cars/Wheel")!.Root, axle.Original);
        // The width on the use element replaces the wheel's 0.2, and does so before OnCreated
        // runs.
        Assert.Equal((0.3f, true), (axle.Partners[0].Width, axle.Partners[0].WasFilledWhenCreated));
        // A name before the dot picks a node inside the used template: Rim.side sets the rim's
        // component and Rim.at its position.
        Assert.Equal((Side.Right, new Vector3(0, 1, 0)), (axle.Partners[1].Side, rim.LocalPosition));
        // The overrides apply to this use alone; the shared template keeps Left.
        Assert.Equal(Side.Left, Assets.Load<Template>("cars/Wheel")!.Root.Transform.Find("Rim")!.GetComponent<Axle>()!.Side);
    }

    [Theory]
    [InlineData("<Axle width='wide' />", "'wide' is no Single")]
    [InlineData("<Axle paint='rad' />", "'rad' is no Colour")]
    [InlineData("<Axle colour='red' />", "Axle has no 'colour'")]
    [InlineData("<Axle target='../Nobody' />", "there is no node '../Nobody'")]
    [InlineData("<Axle><Screw length='1' /></Axle>", "Screw needs [ContentRecord]")]
    [InlineData("<Exhaust />", "there is no component 'Exhaust'")]
    [InlineData("<wheel />", "there is no element 'wheel'")]
    [InlineData("<object layer='Sky' />", "there is no layer 'Sky'")]
    [InlineData("<use of='cars/None' />", "there is no template 'cars/None'")]
    [InlineData("<use of='broken' />", "there is no template 'broken'")] // it would need itself
    public void A_fault_is_told_with_file_and_line_and_the_rest_is_built(string line, string complaint)
    {
        using ContentFolder folder = new(("broken.xml", $"<template>\n  <Axle width='1' />\n  {line}\n  <object name='Last' />\n</template>"));

        Template broken = Assets.Load<Template>("broken")!;

        Assert.Contains(folder.Complaints, c => c.StartsWith("broken.xml(3): ") && c.Contains(complaint));
        // The last object follows the fault, so finding it shows that building went on.
        Assert.NotNull(broken.Root.Transform.Find("Last"));
    }

    [Fact]
    public void An_area_adds_elements_and_attributes_of_its_own()
    {
        using ContentFolder folder = new(("screen.xml", "<template><sign text='Stop' Axle.width='2'><object name='Screw' /></sign></template>"));
        // Runs for each sign element. The Axle has to be added here for the attribute Axle.width
        // to find a component to fill.
        ContentElements.Register("sign", node =>
        {
            node.Add<Axle>();
            // Take reads the sign's text attribute, and ChildrenUnder moves nested objects below
            // the new board: Screw ends at "Board Stop/Screw".
            node.ChildrenUnder = node.AddObject("Board " + node.Take("text"));
        }, isRect: true);

        Transform sign = Assets.Load<Template>("screen")!.Root.Transform.GetChild(0);

        Assert.Empty(folder.Complaints);
        // The node has this transform because the element was registered with isRect.
        Assert.IsType<RectTransform>(sign);
        Assert.Equal(2, sign.GetComponent<Axle>()!.Width);
        Assert.NotNull(sign.Find("Board Stop/Screw"));
    }
}
