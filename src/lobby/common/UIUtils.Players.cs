using System.Text.RegularExpressions;
using Tovan.Core.Utils;
using Tovan.Engine.Interface;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// Faces, and what friends are doing.
public static partial class UIUtils
{
    private const int Female = 2;

    private static Sprite? defaultSprite;

    /// <summary>One of the pictures that everybody can choose.</summary>
    public static Sprite? GetConfigHeadIcon(int headIconId)
    {
        // The engine lets go of all pictures when the game begins anew.
        defaultSprite = defaultSprite ? defaultSprite : SystemAvatar(Const.DefaultAvatarId);
        return headIconId == Const.DefaultAvatarId ? defaultSprite : SystemAvatar(headIconId) ?? defaultSprite;
    }

    public static Sprite? GetDefaultGenderHeadIcon(int gender) => Picture($"Login/Atlas/Avatar{(gender == 0 ? 1 : gender)}_Create_M.png");

    /// <summary>What is known of that player's face by now.</summary>
    public static Sprite? GetUserCachedAvatar(int uid) => GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()?.GetCachedAvatar(uid);

    /// <summary>What the server is told of a choice: "0" is a picture of the player's own and gets a new name.</summary>
    public static string InitHeadImg(string headImg) => headImg == "0"
        ? $"{Const.CustomAvatarCode}{Kernel.Inst.Account!.Uid}_{ServerConfig.GetCurrentRegion()}_{TimeUtil.GetServerTimestamp()}"
        : headImg;

    /// <summary>Whose picture a stored file is. 0 for files that nobody of this game has written.</summary>
    public static (int Uid, string HeadImg) ParseFileNameTouid(string fileName)
    {
        string name = fileName.Split(".png")[0];
        return IsOwnPicture(name) && int.TryParse(name.Split('_')[1], out int uid) ? (uid, name) : (0, "");
    }

    public static Sprite? GetGenderSprite(int gender) => Picture(gender == Female ? "Common/Atlas/Gender_Common_Female" : "Common/Atlas/Gender_Common_Male.png");

    public static Sprite? GetSpriteAdd() => Picture("PersonalInfo/Atlas/ShangchuanJia_S.png");

    /// <param name="state">Of <see cref="Pb.UserIdleBusyState"/>.</param>
    public static Sprite? GetBusyIdleSprite(int state) => Picture("Friend/Atlas/" + (Pb.UserIdleBusyState)state switch
    {
        Pb.UserIdleBusyState.Idle => "Friend_Idle.png",
        Pb.UserIdleBusyState.InTeam or Pb.UserIdleBusyState.InRoom => "Friend_InTEam.png",
        Pb.UserIdleBusyState.InGaming => "Friend_busy.png",
        _ => "Friend_Offline.png",
    });

    /// <summary>Other players name their pictures, and the names become names of files: nothing else may stand in them.</summary>
    internal static bool IsOwnPicture(string headImg) => OwnPictureName().IsMatch(headImg);

    [GeneratedRegex(@"^x_\d{1,10}_[A-Za-z0-9_-]{1,64}$")]
    private static partial Regex OwnPictureName();

    private static Sprite? SystemAvatar(int id) =>
        Kernel.Inst.GetModule<IGameplayConfig>()?.Tables.AvatarTable.GetOrDefault(id) is { } row ? Kernel.Inst.Assets!.Load<Sprite>(row.Path) : null;
}
