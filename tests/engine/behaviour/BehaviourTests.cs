/*
 * Runs behaviour trees parsed from XML and checks which task is running, in what order tasks start
 * and stop, and how variables are kept. The Drive task at the end writes each start and stop to a
 * static story, which Take returns and empties. Begin resets the frame loop and the story, then
 * loads and starts a tree on a new owner. Variables set on the blackboard between frames steer the
 * tree.
 */
using System.Numerics;
using Tovan.Engine.Behaviour;

namespace Tovan.Engine.Tests;

public class BehaviourTests
{
    /// <summary>
    /// InPK has no value and starts as false, so the selector falls through to the patrol. A goal
    /// with "$" is read from the named variable, while "7 0 0" is a fixed vector.
    /// </summary>
    private const string Driver = """
        <tree>
          <variable name="AiId" type="int" value="3" />
          <variable name="InPK" type="bool" />
          <variable name="CurDestination" type="vector" value="1 2 3" />
          <selector>
            <sequence><check variable="InPK" /><Drive name="duel" goal="$CurDestination" /></sequence>
            <repeat><Drive name="patrol" goal="7 0 0" /></repeat>
          </selector>
        </tree>
        """;

    /// <summary>
    /// Static because the tree creates its tasks itself and the test has no hold on them.
    /// </summary>
    private static readonly List<string> s_story = [];

    [Fact]
    public void A_condition_interrupts_what_runs_below_it_and_gives_way_again()
    {
        BehaviourOwner owner = Begin(Driver);
        Run(2);
        Assert.Equal(["start patrol 7"], Take());
        owner.Blackboard!.Set("InPK", true);
        owner.Blackboard.Set("CurDestination", new Vector3(50, 0, 0));
        Run(2);
        // The duel starts before the patrol is stopped, since the condition is tried while the
        // patrol still runs. True means that the task was interrupted.
        Assert.Equal(["start duel 50", "stop patrol True"], Take());
        owner.Blackboard.Set("InPK", false);
        Run(2);
        // On the way back the order is reversed: the failed condition stops the duel first, and
        // only then is the patrol reached.
        Assert.Equal(["stop duel True", "start patrol 7"], Take());
        owner.Blackboard.Set("Arrived", true);
        Run(1);
        // The patrol ends by itself here, hence False. The repeat does not start it again within
        // the same frame.
        Assert.Equal(["stop patrol False"], Take());
        owner.Blackboard.Set("Arrived", false);
        Run(1);
        Assert.Equal(["start patrol 7"], Take());
        owner.Halt();
        // Halting counts as an interruption and takes effect without a frame.
        Assert.Equal(["stop patrol True"], Take());
    }

    [Fact]
    public void Each_owner_has_variables_of_its_own_and_missing_ones_have_defaults()
    {
        BehaviourTree asset = BehaviourTree.Parse(Driver);
        BehaviourOwner first = new SceneObject("A").AddComponent<BehaviourOwner>();
        BehaviourOwner second = new SceneObject("B").AddComponent<BehaviourOwner>();
        first.Load(asset).Blackboard.Set("AiId", 9);
        // The second owner loads the same asset after the first has set 9, and still gets the
        // file's 3.
        Assert.Equal((9, 3), (first.Blackboard!.Get<int>("AiId"), second.Load(asset).Blackboard.Get<int>("AiId")));
        // Holdback is not declared in the tree; the check fails only if it is found and true.
        Assert.False(first.Blackboard.TryGet("Holdback", out bool holdback) || holdback);
    }

    [Theory]
    [InlineData("<tree><Missing /></tree>", "Missing")]
    [InlineData("""<tree><Drive gaol="1" /></tree>""", "gaol")]
    [InlineData("<tree />", "outermost")]
    public void Slips_in_a_tree_file_are_named(string xml, string named) =>
        Assert.Contains(named, Assert.Throws<FormatException>(() => BehaviourTree.Parse(xml)).Message);

    private static BehaviourOwner Begin(string xml)
    {
        FrameLoop.Reset();
        s_story.Clear();
        BehaviourOwner owner = new SceneObject("Ai").AddComponent<BehaviourOwner>();
        owner.Load(BehaviourTree.Parse(xml));
        owner.Begin();
        return owner;
    }

    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            FrameLoop.RunFrame(0.02);
        }
    }

    /// <summary>
    /// The story is copied before it is cleared, so each check sees only what happened since the
    /// last one.
    /// </summary>
    private static string[] Take()
    {
        string[] story = [.. s_story];
        s_story.Clear();
        return story;
    }

    public sealed class Drive : ActionTask
    {
        public string Name { get; set; } = "";

        public Parameter<Vector3> Goal { get; set; } = Vector3.Zero;

        protected override void OnStart() => s_story.Add($"start {Name} {Goal.Value.X}");

        /// <summary>
        /// Arrived is not declared in the tree either; until a test sets it, Get gives false and
        /// the task goes on running.
        /// </summary>
        protected override void OnTick()
        {
            if (Blackboard.Get<bool>("Arrived"))
            {
                End(success: true);
            }
        }

        protected override void OnStop(bool isInterrupted) => s_story.Add($"stop {Name} {isInterrupted}");
    }
}
