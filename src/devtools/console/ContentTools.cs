using System.Globalization;
using cfg;
using I2.Loc;
using Qavi;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Debug;

/// <summary>Shows texts, pages and the log.</summary>
internal static class ContentTools
{
    private const string Mate = """123<sprite="teammate1" index=0>""";
    private const string OtherMate = """456<sprite="teammate2" index=0>""";

    /// <param name="kind">The number of a banner, which then shows sample texts.</param>
    public static void ShowBoardCast(string kind)
    {
        GameTipType style = (GameTipType)int.Parse(kind, CultureInfo.InvariantCulture);
        Kernel.Event.Invoke(GameplayEvent.CommonGameTip, style, SamplesOf(style));
    }

    public static void OpenPage(string address)
    {
        if (address.Length > 0)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.WebPanel, (string[])[address, "Title"]);
        }
    }

    public static void ChangeLanguage(string language)
    {
        if (!I2LocalizeMgr.Inst.SetLanguage(language, load: false))
        {
            Tip.Show($"There are no texts in {language}.");
        }
    }

    public static void SwitchLogViewer()
    {
        if (SceneObject.Find("Reporter")?.GetComponent<LogViewer>() is not { } viewer)
        {
            return;
        }

        if (viewer.IsShowing)
        {
            viewer.Hide();
        }
        else
        {
            viewer.Show();
        }
    }

    private static List<string> SamplesOf(GameTipType style) => style switch
    {
        >= GameTipType.CoutDownNum and <= GameTipType.AirdropPreview => ["10"],
        GameTipType.TeammateJoinOtherDuel or GameTipType.TeammateReviveOther => [Mate, OtherMate],
        GameTipType.TeammateWin => [Mate, "lose"],
        GameTipType.MultiKill => ["""1<sprite="teammate1" index=0>""", "tripple"],
        GameTipType.TeammateJoinDuel or GameTipType.TeammateStartPK or GameTipType.TeammateLose
            or GameTipType.TeammateOutByCircle or GameTipType.TeammateReviveMe or GameTipType.MeReviveTeammate => [Mate],
        _ => [],
    };
}
