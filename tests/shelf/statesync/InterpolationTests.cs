using System.Numerics;
using Tovan.Engine;
using Tovan.StateSync;

namespace Tovan.Vantorra.Shelf.Tests;

/// <summary>What moves in physics steps glides on screen, at any frame rate.</summary>
public class InterpolationTests
{
    [Fact]
    public void An_object_is_drawn_between_its_last_two_steps_and_keeps_its_true_place()
    {
        FrameLoop.Reset();
        SceneObject car = new("car");
        car.AddComponent<Drive>();
        Eye eye = car.AddComponent<Eye>();
        car.AddComponent<InterpolationObjectController>();
        new SceneObject("factor").AddComponent<InterpolationFactorController>();

        List<float> shown = [];
        foreach (double seconds in (double[])[0.02, 0.02, 0.03, 0.01, 0.015, 0.005])
        {
            FrameLoop.RunFrame(seconds);
            shown.Add(eye.Seen);
        }

        // Time 0.02, 0.04, 0.07, 0.08, 0.095 and 0.1; a step behind, as one must be who draws between what is known.
        Assert.Equal([1, 1, 2.5f, 3, 3.75f, 4], shown, static (a, b) => Math.Abs(a - b) < 0.01f);
        Assert.Equal(5, car.Transform.LocalPosition.X);
        FrameLoop.Reset();
    }

    /// <summary>A metre each step.</summary>
    public sealed class Drive : Component
    {
        protected override void OnPhysicsStep() => Transform.LocalPosition += Vector3.UnitX;
    }

    public sealed class Eye : Component
    {
        public float Seen;

        protected override void OnLateFrame() => Seen = Transform.LocalPosition.X;
    }
}
