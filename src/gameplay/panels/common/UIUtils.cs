/*
 * Finds the picture for a kind of mark and a seat, and writes times as minutes and seconds.
 * GetTeamIndexIcon builds each path once and keeps it in s_teamIconPaths; the sprite itself is
 * asked of Assets on every call.
 */
using System.Globalization;
using Qavi;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The small pictures and times that screens of a match share.</summary>
public static partial class UIUtils
{
    private const string HudSprites = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Sprite/";

    /// <summary>By seat: 1 to 4.</summary>
    private static readonly string[] s_teamIcons =
    [
        "Img_operate_PK{0}", "Img_operate_teammate{0}", "Img_operate_position{0}", "ui_dest_point_{0}", "ui_dest_shop_{0}", "ui_dest_airdrop_{0}",
        "Img_operate_PKend{0}", "Img_operate_teammate_arrow_{0}", "Img_operate_teammate_num_{0}", "Img_operate_minimap{0}a",
    ];

    // SPEED: the display asks each frame.
    private static readonly Dictionary<(TeamIndexSpriteType Type, int Seat), string> s_teamIconPaths = [];

    /// <summary>
    /// Each number is an index into s_teamIcons, so a new member needs its name at the same place
    /// there.
    /// </summary>
    public enum TeamIndexSpriteType
    {
        Pk = 0,
        Teammate = 1,
        Position = 2,
        Dest = 3,
        Shop = 4,
        Airdrop = 5,
        PkEnd = 6,
        Arrow = 7,
        Num = 8,
        TeammateFar = 9,
    }

    /// <param name="teamIndex">The seat in the team; one that doesn't exist looks like the first.</param>
    public static Sprite? GetTeamIndexIcon(int teamIndex, TeamIndexSpriteType type)
    {
        if (type < 0 || (int)type >= s_teamIcons.Length)
        {
            return null;
        }

        // Done before the lookup, so seats 0, 1 and 7 share one entry, and the cache cannot
        // outgrow ten types times four seats.
        int seat = teamIndex is >= 2 and <= 4 ? teamIndex : 1;
        if (!s_teamIconPaths.TryGetValue((type, seat), out string? path))
        {
            // Pk with seat 3 gives "Img_operate_PK3.png" in the HudSprites folder.
            path = HudSprites + string.Format(CultureInfo.InvariantCulture, s_teamIcons[(int)type], seat) + ".png";
            s_teamIconPaths.Add((type, seat), path);
        }

        return Kernel.Inst.Assets?.Load<Sprite>(path);
    }

    public static void ShowTeamIndexIcon(Image image, int teamIndex, TeamIndexSpriteType type) => image.Sprite = GetTeamIndexIcon(teamIndex, type);

    /// <summary>"01:05"; hours are left out.</summary>
    public static string GetFormatTimeStr(long ms) =>
        ms < 1 ? Texts.Of("UIUtils.cs_1") : TimeSpan.FromMilliseconds(ms).ToString("mm\\:ss", CultureInfo.InvariantCulture);

    /// <summary>
    /// Fractions of a second are cut, not rounded: 65,999 ms reads "01:05".
    /// </summary>
    public static void ShowTimeStringByMs(TovanText text, long ms) => text.Value = GetFormatTimeStr(ms);
}
