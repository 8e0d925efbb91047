/*
 * Gathers fixed limits, ids, keys and asset paths, with stateless functions that scale numbers for
 * the network and derive timing from an upload setting. The two conversions share one scale, so
 * both ends of the connection must agree on it. The three upload functions take the same
 * uploadFrequency, which counts physics steps between uploads, so a larger value means fewer
 * uploads. Const values are compiled into the code that uses them, so other assemblies see a
 * change only after a rebuild.
 */
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>Numbers and names that hold for the whole game, and the conversions of fixed-point numbers and upload rates.</summary>
public static class Const
{
    /// <summary>The server's fixed-point numbers are this many times the value, which keeps the world within 21,474 m.</summary>
    public const double NetIntConvertScale = 100000.0;
    /// <summary>
    /// GetFixedPositionCounter falls back to this when the setting is 0 or negative, so the
    /// interval in GetFixedMoverTime stays at five steps instead of dropping to zero.
    /// GetMoverBuffer does not use it and returns 0 for such a setting.
    /// </summary>
    public const int DefaultFixedPositionCounter = 5;
    /// <summary>
    /// GetMoverBuffer divides this by the steps between uploads and then by 3, dropping the
    /// remainder each time: 5 steps give 50 / 5 / 3 = 3, and 17 or more give 0. GetFixedMoverTime
    /// takes its step from Clock.FixedStep instead, so a change to the physics rate has to reach
    /// both.
    /// </summary>
    public const int FixedUpdatePerSecond = 50;
    public const int GameType = 1099;
    public const float DefAIVehicleSpeedKmh = 80.0f;
    public const string DefaultPackageName = "MainPackage";
    public const int RoomGamerCountLimit = 50;
    public const int RoomTeamCountLimitMax = 4;
    public const int RoomTeamCountLimitMin = 2;
    public const int RoomTeamAutoPKRangeMin = 10;
    public const int RoomTeamAutoPKRangeMax = 500;
    public const int MaxFriendCount = 200;
    public const int MaxFriendRequestCount = 100;
    /// <summary>Seconds.</summary>
    public const int InviteForGameCDSec = 15;
    public const int MinRanLevel = 11;
    public const int MinRanLevelRise = 6;
    public const int MaxNicknameSize = 16;
    public const int MaxRankLevel = 100;
    public const int MinRankShowingScore = 1200;
    public const string FromGame = "FromGame";
    public const string NotFromGame = "NotFromGame";
    public const int MatchCancelManual = 0;
    public const int MatchCancelTimeout = 1;
    public const float MaxPerceivableDistanceFromFocusCar = 1000.0f;
    public const float MinCarSize = 4.0f;
    public const float MaxCarSize = 5.511293f;
    public const int GameModeWaitingRoomMin = 100000;
    public const int GameModeWaitingRoomMax = 200000;
    public const string WeakGuideMgrPrefab = "Assets/Vantorra/BundleResources/Tutorial/WeakGuide/WeakGuide.prefab";
    public const string GoodGoodSystemPrefab = "Assets/Vantorra/Configs/GoodGood/GoodGoodSystem.prefab";
    public const int DuelPK = 1;
    public const int DuelFinal = 2;
    public const int CachedUserInfoTeam = 10;
    public const int CachedUserInfoWorld = 40;
    public const int CachedAvatar = 200;
    public const int DefaultAvatarId = 1;
    public const int MaxSendMsgLength = 50;
    public const int ErrorCodeTeamNotExist = 1002;
    public const int ErrorCodeTeamIsFull = 1001;
    public const string LanguageArabic = "ar";
    public const string LanguageEnglish = "en";
    public const int VoiceRange = 400;
    public const string CHAT_PANEL_PARAM_CHANNEL = "CHAT_PANEL_PARAM_CHANNEL";
    public const string CHAT_PANEL_PARAM_TARGETFRIEND = "CHAT_PANEL_PARAM_TARGETFRIEND";
    public const string CHAT_PANEL_PARAM_OPENSOURCE = "CHAT_PANEL_PARAM_OPENSOURCE";
    public const string BigmapCameraObjName = "BigmapCamera";
    public const string CustomAvatarCode = "x_";
    public const string CustomAvatarStorageStamp = "CustomAvatarStorageStamp";
    /// <summary>Seconds.</summary>
    public const int UpdateHeadImgCDSec = 300;
    public const string LinkIdJumpToGarage = "LinkIdJumpToGarage";

    /// <summary>
    /// The scale is a double, so the division keeps the fraction: 150000 becomes 1.5, and one unit
    /// is 0.00001.
    /// </summary>
    public static double ConvertFromRemoteFloat(int remote) => remote / NetIntConvertScale;

    /// <summary>
    /// Scales first and narrows last, so 1.5 becomes 150000. Beyond about 21,474.8 either way the
    /// product no longer fits an int.
    /// </summary>
    public static int ConvertToRemoteFloat(double value) => MathEx.ToInt(value * NetIntConvertScale);

    /// <summary>Physics steps from one position upload to the next.</summary>
    public static int GetFixedPositionCounter(int uploadFrequency) => uploadFrequency > 0 ? uploadFrequency : DefaultFixedPositionCounter;

    /// <summary>Seconds from one position upload to the next.</summary>
    public static float GetFixedMoverTime(int uploadFrequency) => Clock.FixedStep * GetFixedPositionCounter(uploadFrequency);

    /// <summary>How many positions of a remote car are held back to smooth its way.</summary>
    public static int GetMoverBuffer(int uploadFrequency, bool forceUploadFrequency) =>
        uploadFrequency < 1 || forceUploadFrequency ? 0 : FixedUpdatePerSecond / uploadFrequency / 3;
}
