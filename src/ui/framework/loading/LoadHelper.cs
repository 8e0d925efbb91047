using Tovan.Engine;

namespace QaviFramework;

/// <summary>All assets that the interface has loaded, by their names and by themselves.</summary>
public static class LoadHelper
{
    private const string s_NullPkgName = "Default";

    private static readonly Dictionary<(string PkgName, string ResName), LoadHandle> m_AllLoadDic = [];
    private static readonly Dictionary<EngineObject, LoadHandle> m_ObjLoadHandle = [];

    // A load under way never ends when the world does: whoever asked for the same asset later would wait for it for ever.
    static LoadHelper() => FrameLoop.Resetting += PutAll;

    /// <summary>The handle of this name; a new one for an asset that nobody has asked for.</summary>
    public static LoadHandle GetLoad(string? pkgName, string resName)
    {
        (string PkgName, string ResName) key = KeyOf(pkgName, resName);
        if (!m_AllLoadDic.TryGetValue(key, out LoadHandle? handle))
        {
            m_AllLoadDic[key] = handle = new LoadHandle(key.PkgName, resName);
        }

        return handle;
    }

    /// <summary>Forgets the asset. False when nobody knows it.</summary>
    public static bool PutLoad(string? pkgName, string resName)
    {
        if (!m_AllLoadDic.Remove(KeyOf(pkgName, resName), out LoadHandle? handle))
        {
            return false;
        }

        RemoveLoadHandle(handle);
        return true;
    }

    public static void PutAll()
    {
        m_AllLoadDic.Clear();
        m_ObjLoadHandle.Clear();
    }

    /// <summary>An asset has one handle; a second one is refused.</summary>
    public static bool AddLoadHandle(EngineObject obj, LoadHandle handle)
    {
        if (m_ObjLoadHandle.TryAdd(obj, handle))
        {
            return true;
        }

        Log.Error("此obj " + obj.Name + " Handle 已存在 请检查 请勿创建多个");
        return false;
    }

    public static bool RemoveLoadHandle(LoadHandle handle) => handle.Object is { } obj && RemoveLoadHandle(obj);

    public static bool RemoveLoadHandle(EngineObject obj) => m_ObjLoadHandle.Remove(obj) || ReportUnknown(obj);

    public static LoadHandle? GetLoadHandle(EngineObject obj)
    {
        if (m_ObjLoadHandle.TryGetValue(obj, out LoadHandle? handle))
        {
            return handle;
        }

        ReportUnknown(obj);
        return null;
    }

    internal static LoadHandle? FindLoadHandle(EngineObject obj) => m_ObjLoadHandle.GetValueOrDefault(obj);

    private static (string PkgName, string ResName) KeyOf(string? pkgName, string resName) => (string.IsNullOrEmpty(pkgName) ? s_NullPkgName : pkgName, resName);

    private static bool ReportUnknown(EngineObject obj)
    {
        Log.Error("此obj " + obj.Name + " Handle 不存在 请检查 请先创建设置");
        return false;
    }
}
