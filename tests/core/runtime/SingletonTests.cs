/*
 * Checks the life cycle of two kinds of singleton: a plain class behind Singleton and a component
 * behind MonoBehaviorSingleton. Plain and Made are private probes, and Made writes its hooks into
 * Story and lets a test decide whether initialisation succeeds. Tests that make a Made remove it
 * again, since the instance is static.
 */
using Tovan.Core.Single;
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class SingletonTests : FreshWorld
{
    [Fact]
    public void A_plain_one_is_made_once_by_its_hidden_constructor()
    {
        Plain[] all = new Plain[50];
        // Fifty parallel reads may race for the first creation and must still get one object.
        Parallel.For(0, all.Length, i => all[i] = Singleton<Plain>.Inst);
        Assert.All(all, one => Assert.Same(all[0], one));
    }

    [Fact]
    public void A_component_makes_itself_lives_through_scene_loads_and_goes_when_disposed()
    {
        // Asking whether it exists does not create it, and disposing when there is none counts as
        // success.
        Assert.False(Made.Exist);
        Assert.True(Made.DisposeInst());
        Made first = Made.Instance;
        Assert.Equal("[Singleton]Made", first.SceneObject.Name);
        Assert.Same(Scenes.Survivors, first.SceneObject.Scene);
        // The first read of Instance gives "init use", and the second adds another " use".
        Assert.Equal("init use use", $"{Made.Instance.Story}");

        using LogLines log = new();
        Assert.True(first.Dispose());
        Assert.False(first.Dispose());
        FrameLoop.RunFrame(0.02);
        Assert.False(Made.Exist);
        Assert.Empty(log.Errors);

        Made second = Made.Instance;
        Assert.NotSame(first, second);
        // Destroying the object directly clears the instance too, but logs an error that asks for
        // Dispose.
        EngineObject.DestroyNow(second.SceneObject);
        Assert.False(Made.Exist);
        Assert.Equal(["[Singleton]Made 请调用 Dispose/DisposeInst 来移除Mono单例 而非直接删除GameObject对象"], log.Errors);
    }

    [Fact]
    public void Initialisation_is_tried_until_it_has_succeeded_once()
    {
        using LogLines log = new();
        Made made = Made.Instance;
        made.Succeeds = false;
        Assert.False(made.ManagerAsyncInit().Result);
        Assert.False(made.InitedSucceed);
        made.Succeeds = true;
        Assert.True(made.ManagerAsyncInit().Result);
        made.Succeeds = false;
        // Once it has succeeded, the hook is not asked again: Succeeds is false, yet the result
        // stays true and an error is logged.
        Assert.True(made.ManagerAsyncInit().Result);
        Assert.Equal(["[Singleton]Made 初始化失败", "[Singleton]Made已成功初始化过 请勿重复初始化"], log.Errors);
        Made.DisposeInst();
    }

    private sealed class Plain : Singleton<Plain>
    {
        /// <summary>
        /// Being private, it can be called by the base class through reflection alone.
        /// </summary>
        private Plain()
        {
        }
    }

    private sealed class Made : MonoBehaviorSingleton<Made>
    {
        public string Story { get; private set; } = "";

        public bool Succeeds { get; set; }

        protected override void OnInitSingleton() => Story += "init";

        protected override void OnUseSingleton() => Story += " use";

        protected override GameTask<bool> MgrAsyncInit() => GameTask.FromResult(Succeeds);
    }
}
