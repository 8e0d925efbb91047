/*
 * Tries small helpers for scene objects: facing a target, reordering and finding children,
 * switching objects on and off, and testing layer masks. Every test starts with a fresh object
 * named Car from the constructor and hangs on it what it needs. Components that work by frame show
 * their result only after FrameLoop.RunFrame.
 */
using System.Numerics;
using ToDo;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Car.Tests;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class SceneTests : FreshWorld
{
    private readonly SceneObject _car;

    public SceneTests() => _car = new SceneObject("Car");

    [Fact]
    public void An_object_keeps_facing_its_target()
    {
        // The parent is moved and turned, so a result worked out in local instead of world space
        // would come out wrong.
        _car.Transform.SetPose(new Vector3(5, 0, 0), Rotations.FromEuler(0, 90, 0));
        SceneObject lamp = _car.AddChild("Lamp");
        LookAtTransform look = lamp.AddComponent<LookAtTransform>();
        // One frame without a target: the component has to bear that.
        FrameLoop.RunFrame(0.02);
        look.TargetTransform = new SceneObject("Target").Transform;
        // Seen from the lamp at (5, 0, 0) the target lies at (0, 3, 4), which is 5 long, so
        // forward becomes (0, 0.6, 0.8).
        look.TargetTransform.Position = new Vector3(5, 3, 4);
        FrameLoop.RunFrame(0.02);
        Near.Points(new Vector3(0, 0.6f, 0.8f), lamp.Transform.Forward);

        // Half a turn about the object's own up axis comes on top of facing the target, so forward
        // is exactly reversed.
        look.RotationOffset = new Vector3(0, 180, 0);
        FrameLoop.RunFrame(0.02);
        Near.Points(new Vector3(0, -0.6f, -0.8f), lamp.Transform.Forward);
    }

    /// <summary>
    /// With two children, 0 and 1 are the valid places. A target of 2 leaves the order alone with a
    /// warning, and a start of -1 leaves it alone with an error.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "BA", null)]
    [InlineData(0, 2, "AB", LogLevel.Warning)]
    [InlineData(-1, 0, "AB", LogLevel.Error)]
    public void Children_change_places(int from, int to, string order, LogLevel? complaint)
    {
        using LogLines lines = new();
        _car.AddChild("A");
        _car.AddChild("B");
        ArtToolPrefab.MoveChildUp(_car.Transform, from, to);
        Assert.Equal(order, _car.Transform.GetChild(0).Name + _car.Transform.GetChild(1).Name);
        Assert.Equal(complaint is null ? 0 : 1, lines.Of(complaint).Count);
    }

    [Fact]
    public void Switching_spares_what_is_gone()
    {
        StaticView view = _car.AddComponent<StaticView>();
        view.SetActive(false);
        Assert.False(_car.ActiveSelf);
        view.SetActive(true);
        Assert.True(_car.ActiveSelf);
        // Only the component is destroyed and the object lives on. Switching through the dead
        // component must do nothing, so the car stays active.
        EngineObject.DestroyNow(view);
        view.SetActive(false);
        Assert.True(_car.ActiveSelf);
    }

    [Fact]
    public void A_part_is_found_at_any_depth_but_not_as_its_own_child()
    {
        Transform rim = _car.AddChild("Wheel").AddChild("Rim").Transform;
        Assert.Same(rim, ArtToolPrefab.FindChildRecursively(_car.Transform, "Rim"));
        // The search begins with the children, so the name of the starting object itself does not
        // count.
        Assert.Null(ArtToolPrefab.FindChildRecursively(rim, "Rim"));
    }

    /// <summary>
    /// 5 is binary 101, so layers 0 and 2 are in the mask and layer 1 is not.
    /// </summary>
    [Fact]
    public void Layers_are_found_in_masks() => Assert.Equal([true, false, true], Enumerable.Range(0, 3).Select(static layer => 5.LayerInMask(layer)));

    [Fact]
    public void An_array_grows_out_of_nothing()
    {
        Assert.Equal([5], ((int[]?)null).Add(5));
    }

    [Fact]
    public void A_chain_names_its_object() => Assert.Equal("seat", _car.Name("seat").Name);
}
