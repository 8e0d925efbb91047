using Tovan.Engine.Interface;

namespace Tovan.Engine.Tests.Interface;

public class PageTests
{
    [Theory]
    [InlineData("No tags at all:\n 1 < 2", "No tags at all:\n 1 < 2")]
    [InlineData("<html><head><title>T</title></head><body>\n <h1>Rules</h1>\n<p>Be <b>kind</b>\n &amp; fair.</p><p>1 &lt; 2<br>3</p></body></html>", "Rules\n\nBe kind & fair.\n\n1 < 2\n3")]
    [InlineData("<p>a</p><script>if (1 < 2) { x = '<p>b</p>'; }</script><!-- <p>c</p> --><p>d", "a\n\nd")]
    [InlineData("<p>torn</p><scr", "torn")]
    public void A_page_is_read_as_its_words(string page, string words) => Assert.Equal(words, PageText.Read(page));

    [Fact]
    public void A_page_that_cannot_be_had_still_offers_its_address()
    {
        Sheet sheet = new("<use of='interface/WebPage' name='Rules' />");
        WebView web = sheet.Part<WebView>("Rules");
        List<int> answers = [];
        web.Finished += (status, _) => answers.Add(status);
        web.Load("http://127.0.0.1:1/first");
        web.Load("http://127.0.0.1:1/rules");
        Assert.True(FrameLoop.RunUntil(() => answers.Count > 0));
        sheet.Run(5);
        Assert.Equal([0], answers);
        Assert.StartsWith("http://127.0.0.1:1/rules\n", sheet.Part<Text>("Page").Value);
    }

    [Fact]
    public void The_log_can_be_read_inside_the_game()
    {
        FrameLoop.Reset();
        LogViewer viewer = Assets.Load<Template>("interface/LogViewer")!.Instantiate().GetComponent<LogViewer>()!;
        for (int i = 0; i < 100; i++)
        {
            Log.Info($"line {i}.");
        }

        Assert.False(viewer.IsShowing);
        viewer.Show();
        FrameLoop.RunFrame(0.02);
        string[] shown = viewer.Lines!.Value.Split('\n');
        Assert.Equal(60, shown.Length);
        Assert.EndsWith("line 99.", shown[0]);
        viewer.Close!.Click();
        Assert.False(viewer.IsShowing);
    }
}
