using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.World.Tests.Streaming;

namespace Tovan.Vantorra.World.Tests;

public sealed class WireTests : RunningWorld
{
    [Fact]
    public void A_wire_comes_down_at_the_pole_that_breaks()
    {
        const float high = 7.6f;
        Transform wire = SceneObject.Instantiate(Assets.Load<SceneObject>("Assets/Vantorra/Art/World/building/Wire.prefab")!).Transform;
        Kernel.Event.Invoke(EventName.ON_THING_BROKEN, new Vector3(3, 0, 24));
        Kernel.Event.Invoke(EventName.ON_THING_BROKEN, new Vector3(0, 0, 24));
        for (int i = 0; i < 100; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal(high, wire.TransformPoint(new Vector3(0, high, -24)).Y, 0.2f);
        Assert.InRange(wire.TransformPoint(new Vector3(0, high, 24)).Y, 0, 0.5f);
    }
}
