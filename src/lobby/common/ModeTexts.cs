namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the lobby shows for one kind of game: keys of texts, terms of pictures that hold text, and locations of pictures.</summary>
internal sealed record ModeTexts(string Name, string NameWithoutSize, string NumName, int TeamSize, string ItemIcon, string SwitchPicture, string ItemPicture, string RecordPicture)
{
    private const string Switch1 = "Hall/Atlas/Model1_Home_LB@2x.png";
    private const string Switch2 = "Hall/Atlas/Model2_Home_LB@2x.png";
    private const string Switch3 = "Hall/Atlas/Model3_Home_LB@2x.png";
    private const string Switch4 = "Hall/Atlas/Model4_Home_LB.png";
    private const string Record1 = "PersonalInfo/SpirtesBG/BattleRoyaleBG1_Achievements_M@2x.png";
    private const string Record2 = "PersonalInfo/SpirtesBG/BattleRoyaleBG2_Achievements_M@2x.png";
    private const string Record3 = "PersonalInfo/SpirtesBG/BattleRoyaleBG3_Achievements_M@2x.png";

    private static readonly ModeTexts s_other =
        new("UIUtils.cs_5", "UIUtils.cs_5", "RoomItem.cs_1", 0, "UIUtils.cs_21", Switch3, "Hall/Atlas/3_ChooseModel_L@2x.png", Record3);

    private static readonly ModeTexts s_one =
        new("ShowGameMode.xlsx_1", "ShowGameMode.xlsx_1", "UIUtils.cs_7", 1, "HallPanel_20", Switch1, "Hall/Atlas/1_ChooseModel_L@2x.png", Record1) { Field = "ModeItem.Ten" };

    private static readonly ModeTexts s_two =
        new("ShowGameMode.xlsx_1", "ShowGameMode.xlsx_10", "UIUtils.cs_8", 2, "HallPanel_20", Switch2, "Hall/Atlas/2_ChooseModel_L@2x.png", Record2) { Field = "ModeItem.Pairs" };

    private static readonly ModeTexts s_four =
        new("ShowGameMode.xlsx_1", "ShowGameMode.xlsx_11", "UIUtils.cs_9", 4, "HallPanel_20", Switch3, "Hall/Atlas/3_ChooseModel_L@2x.png", Record3) { Field = "ModeItem.Fours" };

    private static readonly ModeTexts s_freeRoam =
        new("UIUtils.cs_13", "UIUtils.cs_13", "", 4, "UIUtils.cs_21", Switch4, "Hall/Atlas/4_ChooseModel_L.png", Record1);

    private static readonly Dictionary<int, ModeTexts> s_modes = new()
    {
        [-1] = s_one with
        {
            Field = "",
            Name = "UIUtils.cs_6",
            NameWithoutSize = "HowToPlayPanel_11",
            NumName = "RoomItem.cs_1",
            SwitchPicture = "Hall/Atlas/jiaochengrukouxiao.png",
            ItemPicture = "Hall/Atlas/jiaochengrukouda.png",
            RecordPicture = Record3,
        },
        [0] = s_other with { Name = "UIUtils.cs_3", NameWithoutSize = "UIUtils.cs_3", NumName = "UIUtils.cs_3" },
        [2] = s_other with { Name = "UIUtils.cs_4", NameWithoutSize = "UIUtils.cs_4", NumName = "UIUtils.cs_4" },
        [21] = s_one,
        [22] = s_two,
        [23] = s_four,
        [101] = s_other with { Name = "UIUtils.cs_2", NameWithoutSize = "UIUtils.cs_2" },
        [102] = s_freeRoam,
        [100003] = s_freeRoam,
        [100021] = s_one,
        [100022] = s_two,
        [100023] = s_four,
    };

    /// <summary>Key of the text that tells who races in it, for the card that one chooses.</summary>
    public string Field { get; private init; } = "";

    public static ModeTexts Of(int gameMode) => s_modes.GetValueOrDefault(gameMode, s_other);
}
