/*
 * Checks what cloning does with references, lists and poses. Rig holds a field for each kind of
 * link: records that point at nodes, an array that can hold the rig itself, and an object outside
 * the tree. The tests clone from a template, from a scene object and from a component, each after
 * a reset of the frame loop.
 */
using System.Numerics;

namespace Tovan.Engine.Tests.Objects;

public class CloneTests
{
    [ContentRecord]
    public struct Mount
    {
        public Transform? Node;
        public float Weight;
    }

    public sealed class Rig : Component, IContentFilled
    {
        public List<Mount> Mounts = [];
        public Rig[] Others = [];
        public SceneObject? Outside;
        public int FilledWith = -1;
        [Transient] public int Own = 7;

        public void OnFilled() => FilledWith = Mounts.Count;
    }

    [Fact]
    public void A_clone_points_into_itself_and_owns_its_lists()
    {
        FrameLoop.Reset();
        SceneObject outside = new("outside");
        Template template = Template.Make("Car", root =>
        {
            SceneObject wheel = root.AddChild("Wheel");
            Rig rig = root.AddComponent<Rig>();
            rig.Mounts = [new Mount { Node = wheel.Transform, Weight = 2 }];
            rig.Others = [rig];
            rig.Outside = outside;
            rig.Own = 9;
        });

        SceneObject car = template.Instantiate();
        Rig copy = car.GetComponent<Rig>()!;
        // Added after the filling, so FilledWith stays 1 below. The template's list must still
        // hold one mount, or the two would share it.
        copy.Mounts.Add(default);

        Assert.Equal(("Car(Clone)", true, Scenes.Active), (car.Name, car.ActiveInHierarchy, car.Scene));
        Assert.Same(car.Transform.Find("Wheel"), copy.Mounts[0].Node);
        Assert.Same(copy, copy.Others[0]);
        Assert.Same(outside, copy.Outside);
        // Own is 7 and not the 9 set on the template: a transient field is not copied and keeps
        // its initial value.
        Assert.Equal((1, 7), (copy.FilledWith, copy.Own));
        Assert.Single(template.Root.GetComponent<Rig>()!.Mounts);
        Assert.False(template.Root.ActiveInHierarchy);
    }

    [Fact]
    public void A_clone_can_be_placed_in_four_ways()
    {
        FrameLoop.Reset();
        Transform parent = new SceneObject("parent").Transform;
        parent.Position = new Vector3(10, 0, 0);
        SceneObject original = new("original");
        original.Transform.Position = new Vector3(1, 2, 3);
        Vector3 there = new(0, 5, 0);

        Assert.Equal(new Vector3(1, 2, 3), SceneObject.Instantiate(original).Transform.Position);
        // Without keepWorldPose the local position (1, 2, 3) is kept, and the parent at x = 10
        // moves it to 11.
        Assert.Equal(new Vector3(11, 2, 3), SceneObject.Instantiate(original, parent).Transform.Position);
        Assert.Equal(new Vector3(1, 2, 3), SceneObject.Instantiate(original, parent, keepWorldPose: true).Transform.Position);
        Assert.Equal(there, SceneObject.Instantiate(original, there, Quaternion.Identity).Transform.Position);
        Assert.Equal(there, SceneObject.Instantiate(original, there, Quaternion.Identity, parent).Transform.Position);
        Assert.Equal(3, parent.ChildCount);
    }

    [Fact]
    public void A_component_can_be_cloned_beside_one_that_is_dying()
    {
        FrameLoop.Reset();
        SceneObject row = new("row");
        // Destroy takes effect when a frame ends, and none runs here, so the recorder is still on
        // the row during the cloning.
        EngineObject.Destroy(row.AddComponent<Recorder>());
        Rig rig = row.AddComponent<Rig>();
        Assert.Equal("row(Clone)", SceneObject.Instantiate(rig).Name);
    }
}
