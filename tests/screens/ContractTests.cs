using System.Globalization;
using System.Text.RegularExpressions;
using QaviBind;
using QaviFramework;
using Tovan.Engine;
using Tovan.Stage;

namespace Tovan.Screens.Tests;

/// <summary>What layouts decide and no compiler sees.</summary>
public sealed partial class ContractTests : FreshWorld
{
    /// <summary>Attribute of a layout's head → property and usual value.</summary>
    private static readonly Dictionary<string, (string Property, string Usual)> s_options = new()
    {
        ["layer"] = ("Layer", "Panel"), ["options"] = ("PanelOption", "None"), ["stack"] = ("StackOption", "VisibleTween"), ["priority"] = ("Priority", "0"),
        ["window"] = ("WindowOption", "None"), ["full"] = ("IsFullPanel", "false"), ["open"] = ("OpenAniType", "0"), ["close"] = ("CloseAniType", "0"), ["kind"] = ("ViewWindowType", "View"),
    };

    [Fact]
    public void Screens_lie_over_each_other_and_open_as_settled()
    {
        using StreamReader settled = new(typeof(ContractTests).Assembly.GetManifestResourceStream("panels.txt")!);
        List<string> wrong = [];
        foreach (string line in settled.ReadToEnd().Split('\n').Where(static l => l.Length > 0 && l[0] != '#'))
        {
            string[] halves = line.Split(": ");
            Dictionary<string, string> special = halves[0].Split(' ').Select(static o => o.Split('=')).Where(static o => o.Length == 2).ToDictionary(static o => o[0], static o => o[1]);
            wrong.AddRange(halves[1].Split(' ').SelectMany(name => FindDifferences(name, special)));
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>Else nothing seems to happen until the screen in front is closed.</summary>
    [Theory]
    [InlineData("UserInformationSimplePanel", "ChatPanel FriendRequestPanel BattleRecordDetailPanel InviteFriendPanel InvitationForGamePanel InvitationInFreeRoamPanel RoomDetailTeamPanel RankingPanel")] // a press on a face
    [InlineData("CommonRewardsShowPanel", "SignPanel QuestionPanel TutorialRewardPanel LoginBindAccountPanel LoginNewBindAccountPanel")]
    [InlineData("CommonConfirmSmallPanel", "SignPanel FriendPanel HallPanel")]
    [InlineData("CommonConfirmPanel", "SelectModePanel FriendPanel LoginNewBindAccountPanel")]
    [InlineData("CommonConfirm2Panel", "GarageCarBuyConfirmPanel GarageCarPanel")]
    [InlineData("CommonDialogPanel", "SettingsPanel")]
    [InlineData("EnlistConfirmPanel", "ChatPanel InviteFriendPanel")]
    [InlineData("GarageCarBuyConfirmPanel", "GarageCarPanel GameFreeRoamSelectCarPanel")]
    [InlineData("GarageChangeCarPanel", "GarageCarPanel")]
    [InlineData("GarageCarDetailPanel", "GarageCarPanel")]
    [InlineData("BattleRecordDetailPanel", "PersonalInfoPanel")]
    [InlineData("FriendRequestPanel", "FriendPanel")]
    [InlineData("RoomCreatePanel", "RoomMainPanel RoomDetailPanel RoomDetailTeamPanel")]
    public void What_opens_from_a_screen_lies_over_it(string opened, string from) =>
        Assert.All(from.Split(' '), below => Assert.True(PlaceOf(opened).CompareTo(PlaceOf(below)) >= 0, below));

    [Fact]
    public void What_the_lessons_point_at_is_in_its_layout()
    {
        string lessons = File.ReadAllText(Path.Combine(Assets.ContentFolder!, "tables/newbieguideconfig.json"));
        string[] places = [.. Place().Matches(lessons).Select(static m => m.Value).Distinct()];
        Assert.NotEmpty(places);
        Assert.All(places, static place =>
        {
            string[] names = place.Split(':');
            Transform screen = Assets.Load<Template>(BareScreens.All.Find(s => s.ResName == names[0]).ResPath)!.Root.Transform;
            Assert.NotNull(names.Skip(1).Aggregate((Transform?)screen, static (at, name) => at?.FindDeep(name)));
        });
    }

    /// <summary>The larger, the further in front.</summary>
    private static (int Layer, int Priority) PlaceOf(string name)
    {
        BasePanel panel = (BasePanel)Activator.CreateInstance(BareScreens.All.Find(screen => screen.ResName == name).CreatorType)!;
        return (-(int)panel.Layer, panel.Priority);
    }

    private static IEnumerable<string> FindDifferences(string name, Dictionary<string, string> special)
    {
        UIBindVo screen = BareScreens.All.Find(s => s.ResName == name);
        object bare = Activator.CreateInstance(screen.CreatorType)!;
        foreach ((string option, (string property, string usual)) in s_options)
        {
            string settled = special.GetValueOrDefault(option, usual);
            if (screen.BaseType.GetProperty(property) is { } known
                && Convert.ToString(known.GetValue(bare), CultureInfo.InvariantCulture) is var text
                && !string.Equals(text, settled, StringComparison.OrdinalIgnoreCase))
            {
                yield return $"{name}: {option} is {text}, not {settled}";
            }
        }
    }

    /// <summary>A screen and the way to one of its elements.</summary>
    [GeneratedRegex(@"\w+Panel(:\w+)+")]
    private static partial Regex Place();
}
