using Tovan.Vantorra.Config;

namespace Tovan.Voice.Consts;

/// <summary>Where the player's switches are stored, and what the build says about the voice service.</summary>
public static class RtcManagerConst
{
    public const string CapterKeyWait = "SettingVoiceCapterKey_Wait";
    public const string MuteKeyWait = "SettingVoiceMuteKey_Wait";
    public const string CapterKeyOtherMode = "SettingVoiceCapterKey_OtherMode";
    public const string MuteKeyOtherMode = "SettingVoiceMuteKey_OtherMode";
    public const string CapterKeyFreeRoam = "SettingVoiceCapterKey_FreeRoam";
    public const string MuteKeyFreeRoam = "SettingVoiceMuteKey_FreeRoam";
    public const string CapterKeyTeamMode = "SettingVoiceCapterKey_TeamMode";
    public const string MuteKeyTeamMode = "SettingVoiceMuteKey_TeamMode";

    /// <summary>1 once a room was entered without leave to use the microphone.</summary>
    public const string HasUserAuthorizedPermission = "HasUserAuthorizedPermission_Microphone";

    /// <summary>How the voice service knows the game in debug builds.</summary>
    public static uint SDKAPPIDDebug => (uint)ConfigManager.Inst.GetLong("voice.appid.debug");

    public static uint SDKAPPIDRelease => (uint)ConfigManager.Inst.GetLong("voice.appid.release");

    /// <summary>Signs users in for debug builds; without one they ask the lobby like everybody.</summary>
    public static string? DebugSignatureUrl => ConfigManager.Inst.GetString("voice.signatureurl");
}
