using QaviFramework;
using Tovan.CoreDefines.Interfaces;

namespace Tovan.UI.Tests;

/// <summary>Which panels show after some have opened, closed and gone home.</summary>
public sealed class StackTests : PanelWorld
{
    /// <summary>
    /// "A" opens A, "-A" closes it, "~A" makes it the home panel. A panel says behind a colon, at its first open, what becomes of
    /// it under others, or its priority. The result goes from back to front, hidden ones in brackets.
    /// </summary>
    [Theory]
    [InlineData("A B", "(A) B")] // What is covered hides
    [InlineData("A B -B", "A")] // and comes back.
    [InlineData("A B C -C", "(A) B")] // Only the nearest one.
    [InlineData("A B C -B -C", "A")] // One that was closed below is no longer there.
    [InlineData("A B A", "(B) A")] // An open panel that opens again comes to the front.
    [InlineData("A:None B", "A B")] // Some stay in sight
    [InlineData("A:None B -B", "A")]
    [InlineData("A:VisibleTween B", "(A) B")]
    [InlineData("A:VisibleTween B -B", "A")]
    [InlineData("A B:Omit C", "(A) C")] // and some are only passed through:
    [InlineData("A B:Omit C -C", "A")] // the way back leads past them.
    [InlineData("A:Omit B -B", "")]
    [InlineData("A:5 B", "B (A)")] // The more important one stays in front.
    [InlineData("A:None B:None C:None ~A", "A")] // Home closes all others, in front
    [InlineData("A:None B:None C:None ~C", "C")] // and behind.
    [InlineData("A B C ~A", "A")]
    [InlineData("A B ~C", "(A) B")] // A panel that is not there is no home.
    [InlineData("-A A", "A")] // Closing what is not open means nothing.
    public void Panels_cover_and_uncover_each_other(string steps, string expected)
    {
        foreach (bool isQueued in new[] { true, false })
        {
            Panels.ClosePanels();
            Frames();
            foreach (string step in steps.Split(' '))
            {
                Do(step, isQueued);
            }

            Assert.Equal(expected, Stack());
            Assert.True(Panels.CanLayerBlockOption);
        }
    }

    [Fact]
    public void Twenty_requests_at_once_are_done_in_their_order()
    {
        IUIManager ui = Kernel.Inst.UI!;
        for (int i = 0; i < 20; i++)
        {
            ui.OpenPanel(i % 2 == 0 ? "A" : "B");
            if (i % 4 == 3)
            {
                ui.ClosePanel("B");
            }
        }

        Frames(100);
        Assert.Equal("A", Stack());
        Assert.Equal(20, TestPanel.Told.Count(static t => t.StartsWith("open", StringComparison.Ordinal)));
        Assert.Equal(["open A", "open B", "open A", "open B", "close B"], TestPanel.Told.Where(static t => !t.Contains("able")).Take(5));
    }

    private static void Do(string step, bool isQueued)
    {
        string[] parts = step.Split(':');
        string name = parts[0].TrimStart('-', '~');
        if (parts.Length > 1)
        {
            TestPanel.Settings[name] = int.TryParse(parts[1], out int priority) ? new PanelSettings(Priority: priority) : new PanelSettings(Enum.Parse<EPanelStackOption>(parts[1]));
        }

        IUIManager ui = Kernel.Inst.UI!;
        switch (step[0])
        {
            case '~':
                Panels.HomePanel(name).Forget();
                break;
            case '-' when isQueued:
                ui.ClosePanel(name);
                break;
            case '-':
                Panels.ClosePanel(name);
                break;
            default:
                if (isQueued)
                {
                    ui.OpenPanel(name);
                }
                else
                {
                    Panels.OpenPanel(name);
                }

                break;
        }

        Frames(8);
    }
}
