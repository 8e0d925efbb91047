namespace Tovan.CoreDefines.Consts;

/// <summary>Keys of the local store that start-up and sound share.</summary>
public static class LocalSaveConst
{
    public const string ResVersionTryKey = "ResVersionTry";
    public const string ResVersionTmpKey = "ResVersionTmp";
    public const string ResVersionForceKey = "ResVersionForce";
    public const string CaptureAudioOnPermissionDenied = nameof(CaptureAudioOnPermissionDenied);
    public const string TmpUidKey = "LoginTmpUid";

    /// <summary>Uids of the party with which the player went into a match.</summary>
    public const string TeamInfoKey = "SAVE_TEAM_INFO";

    /// <summary>Numbers with dots between them. The version stands in the addresses of updates.</summary>
    public static bool IsResVersion(string text) => text.Split('.').All(static part => part.Length > 0 && part.All(char.IsAsciiDigit));
}
