/*
 * Compares the pose arithmetic of ArtTool with the poses that the engine's scene tree reports for
 * a car and a wheel below it. The constructor builds that pair, and the tests read the expected
 * values from it. Points go from the car's space to the world and back, and parent and child poses
 * are derived from each other. A last test runs a camera's worth of calls and demands that they
 * allocate nothing.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>Checked against the tree of scene objects, which works its poses out by itself.</summary>
public class PosesTests : FreshWorld
{
    private static readonly Vector3 s_point = new(0.5f, -1, 2);

    private readonly Transform _car;
    private readonly Transform _wheel;

    public PosesTests()
    {
        _car = new SceneObject("Car").Transform;
        // The pose is turned about all three axes and moved, so that a wrong order of turns or a
        // swapped multiplication cannot cancel out.
        _car.SetPose(new Vector3(1, 2, 3), Rotations.FromEuler(20, 130, -40));
        _wheel = _car.SceneObject.AddChild("Wheel").Transform;
        _wheel.SetLocalPose(new Vector3(-1, 0.4f, 2), Rotations.FromEuler(70, 15, 0));
    }

    /// <summary>
    /// Pitches of 90 and 270 are the poles where heading and roll become one turn; the matrices
    /// must hold there too.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(20, 130, 320)]
    [InlineData(90, 40, 0)]
    [InlineData(270, 10, 20)]
    public void Matrices_lead_into_the_world_and_back(float x, float y, float z)
    {
        Vector3 euler = new(x, y, z);
        _car.EulerAngles = euler;
        Vector3 world = _car.TransformPoint(s_point);
        // The matrix can be built from position and angles or from the transform itself; both must
        // agree with the scene.
        Near.Points(world, ArtTool.LocalToWorldMatrix4x4(_car.Position, euler).Point(s_point));
        Near.Points(world, ArtTool.LocalToWorldMatrix4x4(_car).Point(s_point));
        Near.Points(s_point, ArtTool.WorldToLocalMatrix4x4(_car.Position, euler).Point(world));
        Near.Points(s_point, ArtTool.WorldToLocalMatrix4x4(_car).Point(world));
    }

    [Fact]
    public void Parents_and_children_are_worked_out_from_each_other()
    {
        (Vector3 position, Quaternion rotation) = ArtTool.GetTranInfoIfRemovePar(
            _car.LocalPosition, _car.LocalRotation, (_wheel.LocalPosition, _wheel.LocalRotation));
        // The car has no parent, so its local pose is also its world pose, and joining it with the
        // wheel's local pose must give the wheel's place in the world.
        Near.Points(_wheel.Position, position);
        Near.Turns(_wheel.Rotation, rotation);

        (position, rotation) = ArtTool.GetParTranInfo(_wheel.Position, _wheel.LocalPosition, _wheel.Rotation, _wheel.LocalRotation);
        // The other way round, the child's world pose and local pose together determine the
        // parent.
        Near.Points(_car.Position, position);
        Near.Turns(_car.Rotation, rotation);
    }

    [Fact]
    public void A_direction_needs_a_length()
    {
        Quaternion right = Rotations.FromEuler(0, 90, 0);
        // The result has unit length although the direction is 2 long; one of 0.000001 is too
        // short to have a direction and gives null.
        Near.Points(Vector3.UnitX, ArtTool.FindWorldDir(right, new Vector3(0, 0, 2)));
        Assert.Null(ArtTool.FindWorldDir(right, new Vector3(0, 0, 0.000001f)));
    }

    [Fact]
    public void A_cameras_frame_leaves_nothing_on_the_heap()
    {
        Vector3 sum = default;
        Assert.Equal(0, Allocations.Of(() =>
        {
            // Adding each result to sum and feeding it into later calls keeps the work in use, and
            // the check at the end shows that the delegate really ran.
            sum += ArtTool.LocalToWorldMatrix4x4(_car).Point(ArtTool.YHighestRotate(_car.EulerAngles));
            sum += ArtTool.SLerp_FreeDir(s_point, Vector3.UnitX, 0.3f, 5, sum, Vector3.UnitY, false);
            sum += ArtTool.LookAtOffset(sum, s_point, _car.Position, ArtTool.GetPlanRotate_InputTargetDir(sum, s_point, _car.Position, sum)).Q2Euler();
            sum.X += ArtTool.MaximumRadius(sum, s_point, _car.Position, Vector3.UnitX);
        }));
        Assert.NotEqual(default, sum);
    }
}
