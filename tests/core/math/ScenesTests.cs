/*
 * Checks the parts that hang on the engine's scene: singletons, the debug log, searches in the
 * tree, and the two kinds of stored map. Each test starts with the car that the constructor
 * creates and adds what it needs below it. Log lines are caught to prove both that a message
 * appears and that none does. The log's switch is static, so a test that turns it on must turn it
 * off again.
 */
using Tovan.Engine;
using Tovan.Engine.Content;

namespace Tovan.Vantorra.Car.Tests;

public class ScenesTests : FreshWorld
{
    public sealed class Radar : Singleton<Radar>
    {
        /// <summary>
        /// Counts the runs of AwakeSingleton, so a surplus component shows itself by staying at 0.
        /// </summary>
        public int Starts;

        protected override void AwakeSingleton() => Starts++;
    }

    public sealed class Views : Component
    {
        public ListDict<WheelConfigCameraType, string> Names = new();
        public ListDict<WheelConfigCameraType, Transform> Anchors = new();
    }

    private readonly SceneObject _car;

    public ScenesTests() => _car = new SceneObject("Car");

    [Fact]
    public void The_first_of_a_kind_stays()
    {
        Radar first = _car.AddComponent<Radar>();
        Radar second = _car.AddComponent<Radar>();
        // The surplus component is looked at only after a full frame has run.
        FrameLoop.RunFrame(0.02);
        Assert.Same(first, Radar.Instance);
        // The second component is destroyed without its AwakeSingleton ever running, and the first
        // is left alone.
        Assert.Equal((1, 0, true, false), (first.Starts, second.Starts, second.IsDestroyed, first.IsDestroyed));

        EngineObject.DestroyNow(first);
        // Destroying the holder frees the place at once, so the next component added becomes the
        // instance.
        Assert.Null(Radar.Instance);
        Assert.Same(_car.AddComponent<Radar>(), Radar.Instance);
    }

    [Fact]
    public void The_debug_log_speaks_when_asked()
    {
        using LogLines lines = new();
        Logger.Log("unheard");
        // Errors are written even while the log is switched off, and a null message becomes empty
        // text; the plain message before it is dropped.
        Logger.LogError(null);
        Logger.Enable = true;
        Logger.Log(5);
        // Passing false suppresses the answer even though the log is enabled at this point.
        Assert.False(Logger.IsLog(false));
        Logger.Enable = false;
        Assert.Equal(["[MA_Error]    ", "[MA_Log]    5"], lines.All);
    }

    [Fact]
    public void Nodes_find_their_kin()
    {
        Transform wheels = _car.AddChild("Wheels").Transform;
        Transform wheel = wheels.SceneObject.AddChild("LF").Transform;
        Transform rim = wheel.SceneObject.AddChild("Rim").Transform;
        Transform other = _car.AddChild("Rim").Transform;
        Assert.Equal("Car/Wheels/LF", wheel.GetPathInScene());
        Assert.Equal("Car/Wheels/LF/Transform", wheel.GetComponentPathInScene());
        Assert.True(rim.CheckParent(_car.Transform));
        // A node is not its own parent; ancestors at any height count, and a null node has none.
        Assert.False(rim.CheckParent(rim));
        Assert.False(((Transform?)null).CheckParent(rim));

        Views top = _car.AddComponent<Views>();
        wheel.SceneObject.AddComponent<Views>();
        rim.SceneObject.AddComponent<Views>();
        Assert.Same(top, rim.GetTopmostParentComponent<Views>());
        // The search begins above the node, so the car's own Views does not count for the car
        // itself.
        Assert.Null(_car.Transform.GetTopmostParentComponent<Views>());

        other.SetGlobalY(-2);
        wheel.SetLocalY(-2);
        // The rim inherits -2 from the wheel, so all three nodes are equally low. The second call
        // must then return the first of them in the array, which is the wheel.
        Assert.Equal((-2, wheel), (((Transform[])[rim, wheel, other]).GetPosYLowest(), ((Transform[])[wheel, rim, other]).GetTranYLowest()));
        Assert.Equal(0, ((Transform[]?)null).GetPosYLowest());
    }

    [Fact]
    public void Stored_lists_become_a_map_again()
    {
        SerializableDictionary<string, int> map = new() { ["A"] = 1, ["B"] = 2 };
        map.OnBeforeSerialize();
        Assert.Equal(["A", "B"], map._keys);
        Assert.Equal([1, 2], map._values);

        // The key "C" has no value, so three keys face two values. Clear empties the map but not
        // the lists, and reading them back ignores the surplus key.
        map._keys.Add("C");
        map.Clear();
        map.OnAfterDeserialize();
        Assert.Equal(new Dictionary<string, int> { ["A"] = 1, ["B"] = 2 }, map);

        // The keys are now A, B, A with three values, so the duplicate throws. The map must still
        // hold its former entries afterwards, not a half-filled state.
        map._keys[2] = "A";
        map._values.Add(3);
        Assert.Throws<ArgumentException>(map.OnAfterDeserialize);
        Assert.Equal(new Dictionary<string, int> { ["A"] = 1, ["B"] = 2 }, map);
    }

    [Fact]
    public void Views_are_written_in_content_and_each_car_has_its_own()
    {
        using LogLines lines = new();
        Template template = ContentReader.ReadTemplate(
            """
            <template name="Car">
              <Views>
                <Names><Dict><View key="RightBoth" value="Side" /><View key="LeftRear" value="Back" /></Dict></Names>
                <Anchors><Dict><View key="RightBoth" value="Seat" /></Dict></Anchors>
              </Views>
              <object name="Seat" />
            </template>
            """,
            "Car")!;
        Views one = template.Instantiate().GetComponent<Views>()!;
        Views other = template.Instantiate().GetComponent<Views>()!;
        // Changing one instance must not reach the other; the template's entries would otherwise
        // be shared by all cars.
        other.Names.SetModule(WheelConfigCameraType.RightBoth, "Roof");

        Assert.Empty(lines.All);
        Assert.Equal(["Side", "Back"], one.Names.Dict.Values);
        // The text "Seat" in the content becomes the transform of the child in this very instance.
        Assert.Same(one.Transform.Find("Seat"), one.Anchors.GetModule(WheelConfigCameraType.RightBoth));
    }

    [Fact]
    public void A_missing_view_is_hinted_at()
    {
        using LogLines lines = new();
        ListDict<WheelConfigCameraType, Transform?> views = new();
        views.SetModule(WheelConfigCameraType.RightBoth, null);
        views.SetModule(WheelConfigCameraType.LeftBoth, _car.Transform);
        // The two failures differ: an unknown key and a known key with a null value each log a
        // message of their own, while a successful lookup logs nothing.
        Assert.False(views.GetModule(WheelConfigCameraType.RightFront, out _));
        Assert.Null(views.GetModule(WheelConfigCameraType.RightBoth));
        Assert.Same(_car.Transform, views.GetModule(WheelConfigCameraType.LeftBoth));
        Assert.Equal(
            ["RightFront不存在,请检查需要改变的对象中有没有RightFront", "RightBoth对应的对象为空,请检查RightBoth需要改变的对象是否挂载"], lines.All);

        views.SetModule(WheelConfigCameraType.RightBoth, _car.Transform);
        Assert.Equal(WheelConfigCameraType.RightBoth, views.ContainsValue(_car.Transform)?.Key);
        // RightBoth has been given a transform by now, so no entry holds null and nothing is
        // found.
        Assert.Null(views.ContainsValue(null));
    }
}
