/*
 * Follows a singleton that must be placed in the scene: reading it too early, placing one, trying
 * a second, and disposing of it.
 */
using Tovan.Core.Single;
using Tovan.Engine;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class PlacedSingletonTests : FreshWorld
{
    [Fact]
    public void A_placed_one_is_never_made_and_refuses_a_second()
    {
        using LogLines log = new();
        Assert.Null(Placed.Inst);
        Placed first = new SceneObject("x").AddComponent<Placed>();
        SceneObject other = new("y");
        other.AddComponent<Placed>();
        FrameLoop.RunFrame(0.02);
        // The whole object of the second one is gone after the frame, not just its component.
        Assert.False(other);
        Assert.Same(first, Placed.Inst);
        Assert.Equal("[Singleton]Placed", first.Name);
        // The first error comes from reading Inst while none was placed, the second from adding
        // another one.
        Assert.Equal(
            ["g_inst == null 这个是MonoSceneSingleton 需要自己创建对象的单例 不会自动创建", "Placed是单例组件，不能在场景中存在多个"],
            log.Errors);
        Placed.DisposeInst();
        FrameLoop.RunFrame(0.02);
        Assert.False(Placed.Exist);
    }

    private sealed class Placed : MonoSceneSingleton<Placed>;
}
