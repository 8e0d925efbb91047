/*
 * Checks the chained extension methods on scene objects, transforms and components. The
 * constructor sets up a child and a turned, scaled parent, still unconnected, and a test joins
 * them where it needs to. Setters return the object they were called on, so calls run left to
 * right, and the same name without arguments reads the value back.
 */
using System.Numerics;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class SceneExtensionTests : FreshWorld
{
    private readonly SceneObject _parent;
    private readonly SceneObject _child;

    public SceneExtensionTests()
    {
        _child = new SceneObject("child");
        _parent = new SceneObject("parent");
        _parent.Position(7, 8, 9).EulerAngles(new Vector3(0, 90, 0)).LocalScale(2);
    }

    [Fact]
    public void A_chain_keeps_the_callers_type_and_sets_one_thing_after_the_other()
    {
        Marker marker = _child.AddComponent<Marker>().Parent(_parent.Transform).LocalIdentity().LocalPosition(1, 2, 3).Hide();
        Assert.False(_child.ActiveSelf);
        Assert.Same(_parent.Transform, _child.Transform.Parent);
        // The parent doubles (1, 2, 3) to (2, 4, 6), its quarter turn about Y makes that (6, 4,
        // -2), and its position (7, 8, 9) is added. Becoming a root must keep this world position.
        AssertNear(new Vector3(7 + 6, 8 + 4, 9 - 2), marker.Position());
        AssertNear(new Vector3(13, 12, 7), marker.AsRootTransform().Position());

        // Identity sets the world position to zero although the parent stands elsewhere, but the
        // scale it sets to one is the local one.
        _child.Parent(_parent.Transform).Identity();
        AssertNear(Vector3.Zero, _child.Position());
        Assert.Equal(Vector3.One, _child.LocalScale());
    }

    [Fact]
    public void Partial_setters_keep_the_other_coordinates()
    {
        _child.Position(3, 4, 5).PositionX(static x => x * 2).PositionZ(1);
        Assert.Equal(new Vector3(6, 4, 1), _child.Position());
        Assert.Equal(new Vector3(1, 2, 1), _child.Position(1, 2).Position());
        // Copies x and y from the child to the parent, which keeps its own z of 9.
        _child.SyncPosition2DTo(_parent);
        Assert.Equal(new Vector3(1, 2, 9), _parent.Position());
        _child.LocalPosition2D(new Vector2(8, 9));
        Assert.Equal(new Vector2(8, 9), _child.Transform.LocalPosition2D());
        Assert.Equal(new Vector3(2, 2, 5), _child.LocalScale(2).LocalScaleZ(5).LocalScale());
        AssertNear(new Vector3(0, 90, 30), _parent.EulerAnglesZ(30).EulerAngles());
        Assert.Equal(new Vector3(1, 7, 3), new Vector3(1, 2, 3).Y(7));
    }

    [Fact]
    public void Children_go_at_the_end_of_the_frame()
    {
        for (int i = 0; i < 4; i++)
        {
            new SceneObject($"{i}").Parent(_parent.Transform);
        }

        // Both calls only mark children, so the count stays 4 until the frame ends. Child 2 is
        // marked twice without harm.
        _parent.Transform.DestroyChildrenWithCondition(static child => child.Name == "2").DestroyChildren();
        Assert.Equal(4, _parent.Transform.ChildCount);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(0, _parent.Transform.ChildCount);
    }

    [Fact]
    public void What_is_gone_is_passed_over()
    {
        // The reference outlives the destroyed object and is not a C# null. Reading through it
        // gives zero, setting gives null, and using it as a parent leaves _parent without one.
        Transform gone = _child.Transform;
        EngineObject.DestroyNow(_child);
        Assert.Equal(Vector3.Zero, gone.LocalPosition());
        Assert.Null(gone.LocalPosition(Vector3.One));
        gone.SetActive(true);
        gone.DestroyGameObjGracefully();
        Assert.Null(gone.GetComponentFromChild<Marker>("x"));
        Assert.Null(_parent.Parent(gone).Transform.Parent);
    }

    [Fact]
    public void Layers_components_and_names_are_found()
    {
        _child.Transform.Layer("CarBody");
        Assert.True(_child.IsInLayerMask(1 << Layers.CarBody));
        // False whichever argument is the mask: 3 holds layers 0 and 1, and 4 holds layer 2.
        Assert.False(LayerMaskUtility.IsInLayerMask(3, 4));
        Marker marker = _child.Transform.GetOrAddComponent<Marker>();
        Assert.Same(marker, _child.GetOrAddComponent(typeof(Marker)));
        _child.Parent(_parent.Transform);
        Assert.True(_parent.Transform.TryGetComponentInChildren(out Marker? found) && ReferenceEquals(found, marker));
        Assert.Same(marker, _parent.Transform.GetComponentFromChild<Marker>("child"));
    }

    /// <summary>
    /// Rotations leave small float errors, so the distance may be up to a thousandth.
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"{actual} instead of {expected}");

    private sealed class Marker : Component;
}
