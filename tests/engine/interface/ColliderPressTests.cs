using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests.Interface;

public class ColliderPressTests : PhysicsTest
{
    private static readonly Vector2 s_middle = new(640, 360);

    private sealed class Showcase : Component, IColliderPress
    {
        public string Heard { get; private set; } = "";

        public void OnPressBegan(PointerEvent pointer) => Heard += "began ";

        public void OnPressHeld(PointerEvent pointer) => Heard += "held ";

        public void OnPressEnded(PointerEvent pointer) => Heard += "ended ";
    }

    [Fact]
    public void A_press_on_a_car_is_heard_to_its_end_but_never_through_the_interface()
    {
        new SceneObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
        Showcase car = new SceneObject("Car").AddComponent<Showcase>();
        Box("Hull", new Vector3(0, 0, 10), Vector3.One).Transform.SetParent(car.Transform);
        Steps(1);

        Press(s_middle, new Vector2(5, 5));
        Assert.Equal("began held ended ", car.Heard);
        Press(new Vector2(5, 5), s_middle);
        Assert.Equal("began held ended ", car.Heard);

        // It closes when it is pressed, and still lay over the car then.
        SceneObject tip = new("Tip", typeof(RectTransform));
        tip.AddComponent<Canvas>();
        tip.AddComponent<HitArea>();
        tip.AddComponent<Button>().Down.Add(() => tip.SetActive(false));
        Steps(1);
        Press(s_middle, s_middle);
        Assert.False(tip.ActiveSelf);
        Assert.Equal("began held ended ", car.Heard);
    }

    private static void Press(Vector2 from, Vector2 to)
    {
        Input.Feed.PressFinger(from);
        Steps(1);
        Input.Feed.PressFinger(to);
        Steps(1);
        Input.Feed.ReleaseFinger(to);
        Steps(1);
    }
}
