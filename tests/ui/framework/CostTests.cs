using QaviBind;
using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

/// <summary>What panels may cost.</summary>
public sealed class CostTests(ITestOutputHelper output) : PanelWorld
{
    private const double FrameMs = 16;

    /// <summary>What <see cref="PieceOfWork"/> takes on a machine that does nothing else.</summary>
    private const double QuietMs = 1;

    [Fact]
    public void A_large_panel_opens_within_a_frame_once_its_layout_has_been_read()
    {
        // The best of several opens, against the best of a fixed piece of work: a busy machine is slower with both.
        double openMs = double.MaxValue;
        double workMs = double.MaxValue;
        for (int open = 0; open < 8; open++)
        {
            workMs = Math.Min(workMs, Measure(PieceOfWork));
            Panels.OpenPanel<Large1>();
            double longest = 0;
            for (int frame = 0; frame < 10; frame++)
            {
                longest = Math.Max(longest, Measure(static () => Frames(1)));
            }

            Assert.Equal("Large1", Stack());
            Assert.InRange(Panels.GetPanel<Large1>()!.OwnerGameObject.GetComponentsInChildren<RectTransform>().Length, 120, 400);
            openMs = Math.Min(openMs, longest);
            Panels.ClosePanel<Large1>();
            Frames();
        }

        output.WriteLine($"{openMs:0.0} ms, where a piece of work takes {workMs:0.00} ms");
        Assert.InRange(openMs, 0, FrameMs * Math.Max(1, workMs / QuietMs));
    }

    private static double Measure(Action work)
    {
        TimeSpan start = Environment.CpuUsage.TotalTime;
        work();
        return (Environment.CpuUsage.TotalTime - start).TotalMilliseconds;
    }

    private static void PieceOfWork()
    {
        int[] numbers = new int[20_000];
        uint random = 1;
        for (int i = 0; i < numbers.Length; i++)
        {
            random = (random * 1_664_525) + 1_013_904_223;
            numbers[i] = (int)(random >> 4);
        }

        Array.Sort(numbers);
    }

    [Fact]
    public void Five_open_panels_leave_nothing_on_the_heap()
    {
        Panels.OpenPanel<Large1>();
        Panels.OpenPanel<Large2>();
        Panels.OpenPanel<Large3>();
        Panels.OpenPanel<Large4>();
        Panels.OpenPanel<Large5>();
        Frames(50);
        Assert.Equal("Large1 Large2 Large3 Large4 Large5", Stack());
        Assert.Equal(0, Allocations.Of(static () => Frames()));
    }
}

/// <summary>With the layouts of two real screens at once.</summary>
public abstract class LargePanel : BasePanel
{
    public override EPanelStackOption StackOption => EPanelStackOption.None;

    private float _seconds;

    protected override void OnUpdate(float dt) => _seconds += dt;

    protected static void Fill(SceneObject root)
    {
        foreach (string layout in new[] { "interface/gameplay/GameFreeRoamPanel", "interface/lobby/PersonalInfoPanel" })
        {
            SceneObject page = SceneObject.Instantiate(Assets.Load<Template>(layout)!.Root, root.Transform);
            EngineObject.DestroyNow(page.GetComponent<UIBindCDETable>());
        }
    }
}

public sealed class Large1 : LargePanel
{
    public static void BuildLayout(SceneObject root, UIBindCDETable table) => Fill(root);
}

public sealed class Large2 : LargePanel
{
    public static void BuildLayout(SceneObject root, UIBindCDETable table) => Fill(root);
}

public sealed class Large3 : LargePanel
{
    public static void BuildLayout(SceneObject root, UIBindCDETable table) => Fill(root);
}

public sealed class Large4 : LargePanel
{
    public static void BuildLayout(SceneObject root, UIBindCDETable table) => Fill(root);
}

public sealed class Large5 : LargePanel
{
    public static void BuildLayout(SceneObject root, UIBindCDETable table) => Fill(root);
}
