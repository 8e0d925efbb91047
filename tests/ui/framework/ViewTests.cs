using QaviBind;
using QaviFramework;
using Tovan.Engine;

namespace Tovan.UI.Tests;

/// <summary>Views inside a panel: replaced by others, opened over, made once.</summary>
public sealed class ViewTests : PanelWorld
{
    /// <summary>"First" hides when it is replaced, "Second" stays, "Third" closes; "Over" is a popup. Hidden views stand in brackets.</summary>
    [Theory]
    [InlineData("First Second", "(First) Second", "Second")]
    [InlineData("Second First", "Second First", "First")]
    [InlineData("Third First", "(Third) First", "First")]
    [InlineData("First Over", "First Over", "First")]
    [InlineData("First First", "First", "First")]
    [InlineData("First Ready", "(First) Ready", "Ready")] // stands in the panel's own layout
    public void A_view_takes_the_place_of_the_current_one(string opened, string expected, string current)
    {
        Host host = Open();
        foreach (string name in opened.Split(' '))
        {
            host.Show(name).Forget();
            Frames(5);
        }

        Assert.Equal(expected, host.Views);
        Assert.Equal(current, host.CurrentOpenViewName);
    }

    [Fact]
    public void A_view_gets_its_arguments_by_class_by_name_and_in_a_bag()
    {
        Host host = Open();
        host.ShowWithTypes().Forget();
        Frames();
        Assert.Equal(["5", "5", "a, , 7"], Typed.Heard);
    }

    [Fact]
    public void A_view_that_could_not_be_made_can_be_tried_again()
    {
        Host host = Open();
        using LogLines log = new();
        Broken.Fails = true;
        GameTask<BaseView?> first = host.Show("Broken");
        GameTask<BaseView?> meanwhile = host.Show("Broken");
        Frames();
        Assert.Null(first.Result);
        Assert.Null(meanwhile.Result);
        Assert.Equal(2, log.Of(null).Count(static line => line.Contains("Broken", StringComparison.Ordinal)));

        Broken.Fails = false;
        GameTask<BaseView?> again = host.Show("Broken");
        Frames();
        Assert.IsType<Broken>(again.Result);
    }

    private static Host Open()
    {
        Typed.Heard.Clear();
        Panels.OpenPanel<Host>();
        Frames();
        return Panels.GetPanel<Host>()!;
    }
}

public sealed class Host : BasePanel
{
    private static readonly string[] s_views = ["First", "Second", "Third", "Over", "Typed", "Broken"];

    /// <summary>In the order of opening; hidden ones in brackets.</summary>
    public string Views
    {
        get
        {
            List<string> shown = [];
            foreach (BaseView view in OwnerGameObject.GetComponentsInChildren<UIBindCDETable>(includeInactive: true).Select(static t => t.UIBase).OfType<BaseView>())
            {
                shown.Add(view.ActiveSelf ? view.UIResName : $"({view.UIResName})");
            }

            shown.Remove("(Ready)");
            shown.Sort((a, b) => Opened.IndexOf(a.Trim('(', ')')).CompareTo(Opened.IndexOf(b.Trim('(', ')'))));
            return string.Join(' ', shown);
        }
    }

    private List<string> Opened { get; } = [];

    public static void BuildLayout(SceneObject root, UIBindCDETable table)
    {
        foreach (string view in s_views)
        {
            table.PanelSplitData.AllCreateView.Add((RectTransform)root.AddChild(view + "Parent").Transform);
        }

        SceneObject parent = root.AddChild("ReadyParent");
        SceneObject ready = parent.AddChild("Ready");
        Fill(ready, typeof(Ready));
        ready.SetActive(false);
        table.PanelSplitData.AllCommonView.Add((RectTransform)parent.Transform);
        table.AllChildCdeTable.Add(ready.GetComponent<UIBindCDETable>()!);
    }

    public GameTask<BaseView?> Show(string name)
    {
        Opened.Remove(name);
        Opened.Add(name);
        return OpenViewAsync(name);
    }

    public async GameTask ShowWithTypes()
    {
        await OpenViewAsync<Typed, int>(5);
        await OpenViewAsync<int>("Typed", 5);
        await OpenViewAsync("Typed", "a", null, "7");
    }

    private static void Fill(SceneObject root, Type type) => PanelWorld.Fill(root, type);
}

public sealed class First : BaseView;

public sealed class Second : BaseView
{
    public override EViewStackOption StackOption => EViewStackOption.None;
}

public sealed class Third : BaseView
{
    public override EViewStackOption StackOption => EViewStackOption.VisibleTween;
}

public sealed class Over : BaseView
{
    public override EViewWindowType ViewWindowType => EViewWindowType.Popup;
}

public sealed class Ready : BaseView;

public sealed class Broken : BaseView
{
    public static bool Fails { get; set; }

    protected override void Initialize()
    {
        if (Fails)
        {
            throw new InvalidOperationException("Broken");
        }
    }
}

public sealed class Typed : BaseView, IQaviOpen<int>
{
    public static List<string> Heard { get; } = [];

    public GameTask<bool> OnOpen(int number) => Hear(number.ToString());

    protected override GameTask<bool> OnOpen(ParamVo param) => Hear($"{param.Get<string>(0)}, {param.Get<string>(1)}, {param.Get<int>(2)}");

    private static GameTask<bool> Hear(string text)
    {
        Heard.Add(text);
        return GameTask.FromResult(true);
    }
}
