namespace Tovan.CoreDefines.Enums;

/// <summary>Where content comes from: the editor's files, the installed package or a server of updates.</summary>
public enum EPlayMode
{
    Editor = 0,
    Offline = 1,
    Host = 2,
}
