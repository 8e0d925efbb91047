/*
 * Checks the ways to find components, children and scene objects on one small tree, which the
 * constructor builds anew for each test. Hidden is inactive and Handle sits two levels down, so
 * that the tests can tell active from inactive and direct from deep.
 */
namespace Tovan.Engine.Tests.Objects;

public class LookupTests
{
    private interface IPart;

    private class Part : Component, IPart;

    private sealed class Door : Part;

    private readonly SceneObject _car;

    public LookupTests()
    {
        FrameLoop.Reset();
        _car = new SceneObject("Car");
        SceneObject hull = _car.AddChild("Hull");
        hull.AddComponent<Door>();
        hull.AddChild("Handle").AddComponent<Part>();
        SceneObject hidden = _car.AddChild("Hidden");
        hidden.AddComponent<Part>();
        hidden.SetActive(false);
        _car.AddChild("COL").Tag = "Player";
        // Added last, yet Car comes first in the results: the order follows the tree, not the time
        // of adding.
        _car.AddComponent<Part>();
    }

    [Fact]
    public void Components_are_found_by_class_base_class_or_interface_in_a_stable_order()
    {
        Assert.Equal(["Car", "Hull", "Handle"], _car.GetComponentsInChildren<IPart>().Select(p => ((Component)p).Name));
        Assert.Equal(["Car", "Hull", "Handle", "Hidden"], _car.GetComponentsInChildren<Part>(includeInactive: true).Select(p => p.Name));
        Assert.Equal("Hull", _car.GetComponentInChildren<Door>()!.Name);
        Transform handle = _car.Transform.Find("Hull/Handle")!;
        // Handle has a Part but no Door, so the search goes on up to Hull.
        Assert.Equal("Hull", handle.SceneObject.GetComponentInParent<Door>()!.Name);
        List<Part> above = [];
        handle.SceneObject.GetComponentsInParent(above);
        Assert.Equal(["Handle", "Hull", "Car"], above.Select(p => p.Name));

        IPart gone = _car.GetComponent<IPart>()!;
        EngineObject.DestroyNow((Component)gone);
        // Assert.Null looks at the bare reference, so the lookup itself must pass over the
        // destroyed component.
        Assert.Null(_car.GetComponent<IPart>());
    }

    /// <summary>
    /// Two dots climb one level: Hull/../COL goes down, back up to Car and down to COL, while
    /// ../COL leaves Car, which has no parent, and gives null.
    /// </summary>
    [Theory]
    [InlineData("Hull/Handle", "Handle")]
    [InlineData("Hidden", "Hidden")] // inactive children are found too
    [InlineData("Handle", null)] // but only direct ones
    [InlineData("../COL", null)]
    [InlineData("Hull/../COL", "COL")]
    public void Children_are_found_by_path(string path, string? found) => Assert.Equal(found, _car.Transform.Find(path)?.Name);

    [Fact]
    public void The_loaded_scenes_are_searched_for_active_objects_only()
    {
        Assert.Equal("Handle", SceneObject.Find("Handle")!.Name);
        Assert.Equal("Handle", SceneObject.Find("Car/Hull/Handle")!.Name);
        Assert.Null(SceneObject.Find("Hidden"));
        Assert.Null(SceneObject.Find("handle"));
        Assert.Equal("COL", SceneObject.FindWithTag("Player")!.Name);
        Assert.Equal("Handle", _car.Transform.FindDeep("Handle")!.Name);
        Assert.Same(_car, SceneObject.FindOrCreate("Car"));
        // The search misses the inactive Hidden, so a second object of that name is created.
        Assert.NotSame(_car.Transform.Find("Hidden"), SceneObject.FindOrCreate("Hidden").Transform);
    }
}
