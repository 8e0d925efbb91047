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
}
