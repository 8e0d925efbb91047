using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

public sealed class SingletonTests : FreshWorld
{
    [Fact]
    public void A_service_is_made_once_and_anew_after_its_end()
    {
        Plain first = Plain.Inst;
        Assert.Same(first, Plain.Inst);
        Assert.True(first.Dispose());
        Assert.False(first.Dispose());
        Assert.False(Plain.Exist);
        Assert.NotSame(first, Plain.Inst);
    }

    [Fact]
    public void Nothing_is_made_while_all_services_end()
    {
        _ = Plain.Inst;
        SingletonMgr.Dispose();
        Assert.Throws<ObjectDisposedException>(static () => Plain.Inst);
        SingletonMgr.Reset();
        Assert.NotNull(Plain.Inst);
    }

    [Fact]
    public void A_component_that_was_disposed_is_replaced_within_the_same_frame()
    {
        Placed old = Placed.Inst;
        old.Dispose();
        Placed fresh = Placed.Inst;
        Assert.NotSame(old, fresh);

        FrameLoop.RunFrame(0.02);
        Assert.True(old.IsDestroyed);
        Assert.Same(fresh, Placed.Inst);
    }

    [Fact]
    public void The_centre_starts_managers_once_and_drives_those_that_are_on()
    {
        using LogLines log = new();
        MgrCenter centre = MgrCenter.Inst;
        Driven manager = Driven.Inst;
        Assert.True(Wait(centre.Register(manager)));
        Assert.False(Wait(centre.Register(manager)));
        Assert.Equal("已存在Mgr Driven 请勿重复注册", Assert.Single(log.Errors));
        Assert.Same(manager, Assert.Single(centre.GetFailInitedMgrList()));

        FrameLoop.RunFrame(0.02);
        Assert.Equal(0, manager.Frames);
        manager.SetEnabled(true);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(2, manager.Frames);

        manager.Dispose();
        FrameLoop.RunFrame(0.02);
        Assert.Contains(log.All, static line => line.Contains("[<color=Brown>Driven</color>]移除"));
    }

    [Fact]
    public void A_manager_that_could_not_start_may_try_again()
    {
        MgrCenter centre = MgrCenter.Inst;
        Driven manager = Driven.Inst;
        manager.CanStart = false;
        Assert.False(Wait(centre.Register(manager)));
        manager.CanStart = true;
        Assert.True(Wait(centre.Register(manager)));
    }

    private static T Wait<T>(GameTask<T> task)
    {
        Assert.True(FrameLoop.RunUntil(() => task.IsDone));
        return task.GetAwaiter().GetResult();
    }

    private sealed class Plain : Singleton<Plain>;

    private sealed class Placed : MonoSingleton<Placed>;

    private sealed class Driven : MgrSingleton<Driven>, IManagerUpdate
    {
        public bool CanStart { get; set; } = true;

        public int Frames { get; private set; }

        public void ManagerUpdate() => Frames++;

        protected override GameTask<bool> MgrAsyncInit() => GameTask.FromResult(CanStart);
    }
}
