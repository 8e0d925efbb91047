using Tovan.CoreDefines.Consts;
using Tovan.Engine;
using static Tovan.CoreDefines.Consts.LocalSaveConst;

namespace Tovan.Vantorra.Debug;

/// <summary>Lets the game run with another version of its content: tried for one start, and kept if that start came as far as the console.</summary>
internal static class ContentVersion
{
    public static bool IsForced => Kernel.LocalSave.HasKey(ResVersionForceKey);

    public static void Keep()
    {
        Core.ILocalSave save = Kernel.LocalSave;
        if (save.HasKey(ResVersionTmpKey))
        {
            save.SetString(ResVersionForceKey, save.GetString(ResVersionTmpKey));
            save.DeleteKey(ResVersionTmpKey);
        }
    }

    /// <param name="version">What follows the version of the program. It becomes part of an address, so nothing but numbers and dots will do.</param>
    public static void Try(string version)
    {
        if (!LocalSaveConst.IsResVersion(version))
        {
            Qavi.Tip.Show("A version is numbers with dots between them.");
            return;
        }

        Kernel.LocalSave.SetString(ResVersionTryKey, version);
        App.Quit();
    }

    public static void Reset()
    {
        if (!IsForced)
        {
            return;
        }

        foreach (string key in (ReadOnlySpan<string>)[ResVersionTryKey, ResVersionTmpKey, ResVersionForceKey])
        {
            Kernel.LocalSave.DeleteKey(key);
        }

        App.Quit();
    }
}
