/*
 * Follows a state machine through its nodes by reading a shared story. Nodes A, B and Restless
 * write "+" on entering, their name on updating and "-" on leaving, together with the names the
 * machine holds at that moment. The constructor registers all three with a fresh machine before
 * each test.
 */
namespace Tovan.Core.Tests;

public sealed class StateMachineTests : FreshWorld
{
    /// <summary>
    /// Static because AddNode&lt;A&gt;() makes the node itself and can hand it no list. It is
    /// cleared in the constructor, as xUnit builds a new instance for each test.
    /// </summary>
    private static readonly List<string> s_story = [];
    private readonly StateMachine _machine = new("owner");

    public StateMachineTests()
    {
        s_story.Clear();
        _machine.AddNode<A>();
        _machine.AddNode<B>();
        _machine.AddNode(new Restless());
    }

    [Fact]
    public void It_leaves_one_node_and_enters_the_next()
    {
        // Before Run there is no current node, so an update does nothing.
        _machine.Update();
        Assert.Equal("", _machine.CurrentNode);
        _machine.Run<A>();
        Assert.Equal(_machine.CurrentNode, _machine.PreviousNode);
        _machine.ChangeState<B>();
        _machine.Update();
        _machine.ChangeState<B>();
        // While a node leaves, PreviousNode and CurrentNode both still name it. Changing to the
        // node already running leaves it and enters it again.
        Assert.Equal(["+A", "-A (A, A)", "+B", "B", "-B (B, B)", "+B"], s_story);
        Assert.Equal("Tovan.Core.Tests.StateMachineTests+B", _machine.CurrentNode);
        Assert.Equal("owner", _machine.Owner);
    }

    [Fact]
    public void What_is_unknown_or_there_already_changes_nothing()
    {
        using LogLines log = new();
        _machine.Run<A>();
        _machine.ChangeState("Nowhere");
        _machine.AddNode<A>();
        Assert.Equal(["+A"], s_story);
        Assert.Contains("Can not found state node : Nowhere", log.Errors[0]);
        Assert.Contains("State node already existed : Tovan.Core.Tests.StateMachineTests+A", log.Errors[1]);
        // An empty name throws, while an unknown one is logged and leaves the machine where it
        // was.
        Assert.Throws<ArgumentNullException>(() => _machine.ChangeState(""));
        Assert.Throws<ArgumentNullException>(() => _machine.AddNode(null!));
        Assert.Equal("Not found entry node: Nowhere", Assert.Throws<InvalidOperationException>(() => _machine.Run("Nowhere")).Message);
        // A failed Run, unlike a failed ChangeState, leaves the machine without a current node.
        Assert.Equal("", _machine.CurrentNode);
    }

    [Fact]
    public void A_node_may_choose_another_way_while_it_leaves()
    {
        _machine.Run<Restless>();
        _machine.ChangeState<A>();
        // The change to B made inside OnExit wins: A is not entered, and Restless does not leave
        // twice.
        Assert.Equal(["+Restless", "-Restless (Restless, Restless)", "+B"], s_story);
    }

    [Fact]
    public void Nodes_share_named_values()
    {
        Assert.Null(_machine.GetBlackboardValue("x"));
        _machine.SetBlackboardValue("x", 1);
        _machine.SetBlackboardValue("x", 2);
        Assert.Equal(2, _machine.GetBlackboardValue("x"));
    }

    private abstract class Node : IStateNode
    {
        protected IStateMachine Machine { get; private set; } = null!;

        public void OnCreate(IStateMachine machine) => Machine = machine;

        public void OnEnter() => s_story.Add("+" + GetType().Name);

        public void OnUpdate() => s_story.Add(GetType().Name);

        public virtual void OnExit() => s_story.Add($"-{GetType().Name} ({Short(Machine.PreviousNode)}, {Short(Machine.CurrentNode)})");

        /// <summary>
        /// Nested types are named "Outer+Inner". Without a plus, IndexOf gives -1 and the slice
        /// starts at 0, so the whole name stays.
        /// </summary>
        private static string Short(string name) => name[(name.IndexOf('+') + 1)..];
    }

    private sealed class A : Node;

    private sealed class B : Node;

    private sealed class Restless : Node
    {
        public override void OnExit()
        {
            // The base writes its line first, so the exit stands in the story before B enters.
            base.OnExit();
            Machine.ChangeState<B>();
        }
    }
}
