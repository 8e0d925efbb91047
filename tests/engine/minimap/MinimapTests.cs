using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Engine.Motion;
using Tovan.Engine.Tests.Interface;
using Tovan.Tests;

namespace Tovan.Engine.Tests;

public class MinimapTests
{
    private readonly Sheet _sheet = new();
    private readonly MinimapView _view;
    private readonly Transform _car;

    public MinimapTests()
    {
        _view = _sheet.Screen.AddChild("Map").AddComponent<MinimapView>();
        _view.Rect.SizeDelta = new Vector2(400);
        _car = new SceneObject("Car").Transform;
        _car.SetPose(new Vector3(1000, 0, 500), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2));
    }

    [Theory]
    [InlineData(false, 1100, 500, 1, 0)] // north is up: east lies right
    [InlineData(true, 1100, 500, 0, 1)] // up is where the car looks, east
    [InlineData(true, 1000, 600, -1, 0)] // then north lies left
    public void The_small_map_shows_what_is_around_the_car(bool turns, float x, float z, int right, int up)
    {
        MinimapCamera camera = _car.SceneObject.AddChild("MapCamera").AddComponent<MinimapCamera>();
        camera.StartDistance = 200 / 1.1547f * 2;
        camera.IsTurning = turns;
        _view.Camera = camera;
        _sheet.Run();
        Vector2 place = _view.WorldToView(new Vector3(x, 0, z));
        Assert.True(Vector2.Distance(new Vector2(200 + (right * 100), 200 + (up * 100)), place) < 0.1f, place.ToString());
        Assert.True(Vector3.Distance(new Vector3(x, 0, z), camera.MapToWorld(place / 400)) < 0.1f);
    }

    [Fact]
    public void A_tap_on_the_big_map_finds_the_topmost_item_or_the_ground()
    {
        _view.Camera = new SceneObject("BigmapCamera").AddComponent<MinimapCamera>();
        _view.Camera.Map = MapKind.Big;
        MinimapItem shop = Add("ShopBigmapItem", 1);
        MinimapItem below = Add("AirdropBigmapItem", 0);
        _sheet.Run();
        Vector2 tap = ScreenPoint(new Vector3(2500, 0, 2480));
        Assert.Same(shop, _view.ItemAt(tap));
        Assert.Same(shop, MinimapItem.At(MapKind.Big, new Vector3(2500, 0, 2480)));
        shop.SceneObject.SetActive(false);
        Assert.Same(below, _view.ItemAt(tap));
        Assert.True(_view.TryGetPlace(ScreenPoint(new Vector3(-1000, 0, 300)), out Vector3 ground));
        Assert.True(Vector3.Distance(new Vector3(-1000, 0, 300), ground) < 5);
        Assert.Null(_view.ItemAt(ScreenPoint(new Vector3(-1000, 0, 300))));

        // Far away, but held at the edge.
        below.Transform.Position = new Vector3(20_000, 0, 0);
        _view.Keep(below);
        Assert.Same(below, _view.ItemAt(ScreenPoint(new Vector3(4350, 0, 0))));
    }

    [Theory]
    [InlineData(0, -1)] // nothing near: below its sign
    [InlineData(-1, 1)] // another sign below: above
    [InlineData(1, -1)]
    [InlineData(2, 0)] // both sides taken: a nearer look shows it
    public void A_name_on_the_map_lies_over_no_other_sign(int taken, int side)
    {
        _view.Camera = new SceneObject("BigmapCamera").AddComponent<MinimapCamera>();
        _view.Camera.Map = MapKind.Big;
        MinimapText name = Add("Looping", 0).SceneObject.AddChild("Title").AddComponent<MinimapText>();
        (name.Map, name.Text, name.Size, name.Offset, name.MakesWay) = (MapKind.Big, "Looping", 300, new Vector3(0, 0, -400), true);
        foreach (int other in (int[])[-1, 1])
        {
            if (taken == other || taken == 2)
            {
                Add("Bowling", 0).Transform.Position += new Vector3(0, 0, 400 * other);
            }
        }

        _sheet.Run();
        Text shown = _view.SceneObject.GetComponentsInChildren<Text>(includeInactive: true).Single();
        float sign = _view.Rect.Rect.Min.Y + _view.WorldToView(new Vector3(2500, 0, 2500)).Y;
        Assert.Equal(side, shown.SceneObject.ActiveSelf ? Math.Sign(shown.Rect.LocalPosition.Y - sign) : 0);
    }

    [Fact]
    public void Lines_copy_the_buffer_that_their_callers_share()
    {
        Vector3[] buffer = [Vector3.Zero, Vector3.One];
        MinimapLine line = new SceneObject("Line").AddComponent<MinimapLine>();
        line.SetPositions(buffer);
        buffer[1] = Vector3.Zero;
        Assert.Equal(Vector3.One, line.Positions[1]);
    }

    [Fact]
    public void A_route_leads_straight_counts_its_points_and_starts_anew_when_the_car_strays()
    {
        MinimapRoute route = new SceneObject("MinimapRoutes").AddComponent<MinimapRoute>();
        List<bool> notices = [];
        route.Redrawn += notices.Add;
        Transform goal = new SceneObject("Goal").Transform;
        goal.Position = new Vector3(1000, 0, 900);
        (route.StartingPoint, route.Destination) = (_car, goal);
        route.Recompute();
        Assert.Equal((5, 4, 1), (route.Positions.Count, route.Ids.Count, route.CurrentIndex));
        _car.Position = new Vector3(1003, 0, 610);
        _sheet.Run(6);
        Assert.Equal([true, false], notices);
        Assert.Equal(2, route.CurrentIndex);
        int[] before = [.. route.Ids];
        _car.Position = new Vector3(1400, 0, 610);
        _sheet.Run(6);
        Assert.Equal([true, false, true], notices);
        Assert.Empty(before.Intersect(route.Ids));
        route.Destination = null;
        _sheet.Run(6);
        Assert.Empty(route.Positions);
    }

    [Fact]
    public void Maps_routes_and_looping_clips_allocate_nothing_from_frame_to_frame()
    {
        MinimapCamera camera = _car.SceneObject.AddChild("MapCamera").AddComponent<MinimapCamera>();
        _view.Camera = camera;
        Transform goal = new SceneObject("Goal").Transform;
        goal.Position = new Vector3(1000, 0, 700);
        goal.SceneObject.AddComponent<MinimapText>().Text = "Ridge";
        _view.Keep(goal.SceneObject.AddComponent<MinimapItem>());
        MinimapRoute route = goal.SceneObject.AddComponent<MinimapRoute>();
        (route.StartingPoint, route.Destination) = (_car, goal);
        Animator animator = _view.SceneObject.AddComponent<Animator>();
        ClipTrack track = new() { Property = ClipProperty.Scale, Curve = Curve.Parse("0 1; 0.1 2") };
        animator.Sheet = new AnimationSheet { Clips = [new AnimationClip { Name = "Beat", Loops = true, Tracks = [track] }] };
        animator.Play("Beat");
        _sheet.Run(50);
        Assert.Equal(0, Allocations.Of(() => _sheet.Run(50)));
        Assert.Contains(_view.SceneObject.GetComponentsInChildren<Text>(), static t => t.Value == "Ridge");
    }

    private static MinimapItem Add(string name, int order)
    {
        MinimapItem item = new SceneObject(name).AddComponent<MinimapItem>();
        item.Map = MapKind.Big;
        item.Size = new Vector3(300);
        item.Order = order;
        item.Transform.Position = new Vector3(2500, 0, 2500);
        return item;
    }

    private Vector2 ScreenPoint(Vector3 place)
    {
        Vector2 local = _view.Rect.Rect.Min + _view.WorldToView(place);
        return _sheet.Canvas.WorldToScreen(_view.Rect.TransformPoint(new Vector3(local, 0)));
    }
}
