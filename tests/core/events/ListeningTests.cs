/*
 * Checks that a subscription made through Listen ends with its owner, be it a component, a
 * Lifetime or a module. Each test raises an event before and after the owner's end and compares
 * what was heard. The events are static and go through the shared Core.Event.
 */
using Tovan.Engine;

namespace Tovan.Core.Tests;

public sealed class ListeningTests : FreshWorld
{
    private static readonly GameEvent News = new();
    private static readonly GameEvent<int> Numbers = new();

    [Fact]
    public void What_a_component_hears_ends_with_it()
    {
        Ear ear = new SceneObject("ear").AddComponent<Ear>();
        Core.Event.Invoke(Numbers, 1);
        ear.Enabled = false;
        Core.Event.Invoke(Numbers, 2);
        ear.Enabled = true;
        Core.Event.Invoke(Numbers, 3);
        // Destroys at once, so the raise of 4 already finds the component gone.
        EngineObject.DestroyNow(ear);
        Core.Event.Invoke(Numbers, 4);

        Assert.Equal([1, 2, 3], ear.Always);
        Assert.Equal([1, 3], ear.WhileEnabled);
    }

    [Fact]
    public void A_life_that_ended_can_begin_anew()
    {
        Lifetime life = new();
        int heard = 0;
        for (int round = 0; round < 2; round++)
        {
            // Two rounds with two raises each give 2: one before each End and none after it. A
            // Lifetime that could not be used again would give 1.
            life.Listen(News, () => heard++);
            Core.Event.Invoke(News);
            life.End();
            Core.Event.Invoke(News);
        }

        Assert.Equal(2, heard);
    }

    [Fact]
    public void A_module_hears_nothing_more_once_it_is_shut()
    {
        Listener module = new();
        // Held from before the close, so the second raise goes to the dispatcher the module
        // subscribed to, whatever Core.Event returns by then.
        IEventManager bus = Core.Event;
        Core.Inst.RegisterModule(module);
        bus.Invoke(News);
        Core.Inst.Close();
        bus.Invoke(News);

        Assert.Equal(1, module.Heard);
    }

    private sealed class Ear : Component
    {
        public List<int> Always { get; } = [];

        public List<int> WhileEnabled { get; } = [];

        protected override void OnCreated() => this.Listen(Numbers, Always.Add);

        /// <summary>
        /// Subscribes from OnEnabled; the expected 1, 3 rules out a second copy after the component
        /// is enabled again.
        /// </summary>
        protected override void OnEnabled() => this.ListenWhileEnabled(Numbers, WhileEnabled.Add);
    }

    private sealed class Listener : BaseModule
    {
        public int Heard { get; private set; }

        public override string GetModuleName() => nameof(Listener);

        public override void OnRegister(ICore core)
        {
            core.RegisterInterface<Listener, Listener>(this);
            this.Listen(News, () => Heard++);
        }
    }
}
