/*
 * Checks that a child's world pose follows its parent, and that a change of parent keeps that pose
 * or gives it up as told. The constructor places the wheel first and moves, stretches and turns
 * the car afterwards, so a world pose remembered from before would show as a wrong number.
 */
using System.Numerics;

namespace Tovan.Engine.Tests.Objects;

public class TransformTests
{
    private readonly Transform _car;
    private readonly Transform _wheel;

    public TransformTests()
    {
        FrameLoop.Reset();
        _car = new SceneObject("Car").Transform;
        _wheel = _car.SceneObject.AddChild("Wheel").Transform;
        _wheel.LocalPosition = new Vector3(0, 0, 2);
        _car.SetPose(new Vector3(10, 0, 0), Quaternion.Identity);
        _car.LocalScale = new Vector3(1, 1, 3);
        _car.EulerAngles = new Vector3(0, 90, 0);
    }

    /// <summary>The nose points right now, and the car is three times as long.</summary>
    [Fact]
    public void A_child_goes_with_its_parent_at_once()
    {
        // The wheel sits 2 along the nose, times 3 for the stretch makes 6, and 10 + 6 = 16. One
        // unit more in the wheel adds another 3, hence 19 below.
        Near(new Vector3(16, 0, 0), _wheel.Position);
        Near(Vector3.UnitX, _wheel.Forward);
        Near(new Vector3(1, 1, 3), _wheel.LossyScale);
        Near(new Vector3(19, 0, 0), _wheel.TransformPoint(Vector3.UnitZ));
        Near(new Vector3(3, 0, 0), _wheel.TransformVector(Vector3.UnitZ));
        Near(Vector3.UnitX, _wheel.TransformDirection(Vector3.UnitZ));

        Vector3 point = new(4, 5, 6);
        Near(point, _wheel.InverseTransformPoint(_wheel.TransformPoint(point)));
        Near(point, _wheel.InverseTransformVector(_wheel.TransformVector(point)));
        Near(point, _wheel.InverseTransformDirection(_wheel.TransformDirection(point)));
        _wheel.Position = point;
        Near(point, _wheel.Position);
    }

    [Fact]
    public void Another_parent_changes_the_world_pose_only_when_told_to()
    {
        _wheel.SetParent(null);
        Near(new Vector3(16, 0, 0), _wheel.LocalPosition);
        Near(new Vector3(1, 1, 3), _wheel.LocalScale);
        _wheel.SetParent(_car);
        Near(new Vector3(0, 0, 2), _wheel.LocalPosition);
        Near(Vector3.One, _wheel.LocalScale);
        _wheel.SetParent(null, keepWorldPose: false);
        Near(new Vector3(0, 0, 2), _wheel.Position);
    }

    /// <summary>Screens open by growing from nothing, and lists are filled meanwhile.</summary>
    [Fact]
    public void What_moves_in_or_out_of_a_parent_without_size_is_seen_again_later()
    {
        _car.LocalScale = Vector3.Zero;
        Transform row = new SceneObject("Row").Transform;
        row.SetParent(_car);
        // The wheel's world scale is zero at this moment. Taken over as its local scale it would
        // keep the wheel without size for good.
        _wheel.SetParent(null);
        _car.LocalScale = Vector3.One;
        Near(Vector3.One, row.LossyScale);
        Near(Vector3.One, _wheel.LossyScale);
    }

    /// <summary>
    /// The tolerance takes up rounding from the turns. A NaN distance fails too, as it is not less
    /// than anything.
    /// </summary>
    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"Expected {expected}, but it is {actual}.");
}
