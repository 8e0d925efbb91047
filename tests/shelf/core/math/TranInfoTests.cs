/*
 * Checks that TranInfo, a pose held apart from any object, converts points and directions just as
 * the Transform it was taken from. The constructor builds a turned car with a turned wheel below
 * it, so local and world poses differ. One test goes into the world and back, the other carries a
 * pose from one object to another.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Car.Tests;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class TranInfoTests : FreshWorld
{
    /// <summary>
    /// Three different values, one of them negative, so that swapped axes or a lost sign would
    /// show.
    /// </summary>
    private static readonly Vector3 s_point = new(0.5f, -1, 2);

    private readonly Transform _car;
    private readonly Transform _wheel;

    public TranInfoTests()
    {
        _car = new SceneObject("Car").Transform;
        _car.SetPose(new Vector3(1, 2, 3), Rotations.FromEuler(20, 130, -40));
        _wheel = _car.SceneObject.AddChild("Wheel").Transform;
        _wheel.SetLocalPose(new Vector3(-1, 0.4f, 2), Rotations.FromEuler(70, 15, 0));
    }

    [Fact]
    public void A_pose_leads_into_the_world_and_back()
    {
        Vector3 world = _car.TransformPoint(s_point);
        TranInfo pose = new(_car, isLocal: false);
        Near.Points(world, pose.TranInfoPoint(s_point));
        Near.Points(world, pose.L2W_Point.Point(s_point));
        Near.Points(s_point, pose.InverseTranInfoPoint(world));
        Near.Points(s_point, pose.W2L_Point.Point(world));
        Near.Points(_car.TransformDirection(s_point), pose.TranInfoDirection(s_point));
        // Out through one matrix and back through the other must give the start again, so the two
        // are inverse to each other.
        Near.Points(s_point, pose.W2L_Dir.Point(pose.L2W_Dir.Point(s_point)));
    }

    [Fact]
    public void A_pose_is_taken_and_given_back()
    {
        TranInfo pose = new();
        // A new TranInfo changes nothing: the point comes back exactly as it went in.
        Assert.Equal(s_point, pose.TranInfoPoint(s_point));
        pose.UpdateTranInfo(_wheel);
        Transform other = new SceneObject("Other").Transform;
        // The other object has no parent, so it matches the wheel only if the world pose was
        // taken, not the local one.
        pose.SetTranInfoToTransform(other);
        Near.Points(_wheel.TransformPoint(s_point), other.TransformPoint(s_point));
        Assert.Equal(_wheel.LocalPosition, new TranInfo(_wheel, isLocal: true).Position);
    }
}
