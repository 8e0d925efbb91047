/*
 * Keeps three maps over one set of screen descriptors, so that each kind of lookup is a dictionary
 * access. UIBinds must be set first; then InitAllBind fills the maps and sets IsInit. The lookups
 * do not check IsInit: before the maps are filled they log a miss and give null. Reset empties the
 * maps and lets InitAllBind run again.
 */
using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>Finds the descriptor of a screen by its class, by package and resource, or by panel name.</summary>
public static class UIBindHelper
{
    private static readonly Type BasePanelType = typeof(BasePanel);

    private static Dictionary<Type, UIBindVo> g_UITypeToPkgInfo = [];
    private static Dictionary<string, Dictionary<string, UIBindVo>> g_UIPathToPkgInfo = [];
    private static Dictionary<string, UIBindVo> g_UIPanelNameToPkgInfo = [];

    /// <summary>All descriptors, handed in before the registry is built.</summary>
    public static IList<UIBindVo>? UIBinds { get; set; }

    public static bool IsInit { get; set; }

    /// <summary>Builds the registry; refused when it stands already.</summary>
    public static bool InitAllBind()
    {
        if (IsInit)
        {
            Log.Error("已经初始化过了 请检查");
            return false;
        }

        if (UIBinds is null)
        {
            Log.Error("使用非反射注册绑定 但是方法未实现 请检查");
            return false;
        }

        if (UIBinds.Count == 0)
        {
            Log.Error("没有找到绑定信息 或者 没有绑定信息 请检查");
            return false;
        }

        g_UITypeToPkgInfo = new Dictionary<Type, UIBindVo>(UIBinds.Count);
        g_UIPathToPkgInfo = [];
        g_UIPanelNameToPkgInfo = new Dictionary<string, UIBindVo>(UIBinds.Count);
        foreach (UIBindVo vo in UIBinds)
        {
            // Assignment lets the last descriptor of a class win, while TryAdd below keeps the
            // first of a package and resource. For two panels named Main in one package, the path
            // gives the first and the panel name the second.
            g_UITypeToPkgInfo[vo.CreatorType] = vo;
            if (!g_UIPathToPkgInfo.TryGetValue(vo.PkgName, out Dictionary<string, UIBindVo>? package))
            {
                g_UIPathToPkgInfo[vo.PkgName] = package = [];
            }

            if (!package.TryAdd(vo.ResName, vo))
            {
                Log.Error("重复资源 请检查 " + vo.PkgName + " " + vo.ResName);
            }

            // The comparison is exact, so a CodeType derived from BasePanel gets no entry. Panel
            // names are shared by all packages.
            if (vo.CodeType == BasePanelType)
            {
                g_UIPanelNameToPkgInfo[vo.ResName] = vo;
            }
        }

        // Set last: if the loop throws, IsInit stays false and the next call starts with new maps.
        return IsInit = true;
    }

    /// <summary>
    /// The key is the exact CreatorType; a class derived from it is a miss.
    /// </summary>
    public static UIBindVo? GetBindVoByType(Type? uiType)
    {
        if (uiType is null)
        {
            Log.Error("空 无法取到这个包信息 请检查");
            return null;
        }

        return g_UITypeToPkgInfo.TryGetValue(uiType, out UIBindVo vo) ? vo : Missing("未获取到这个UI包信息 请检查  " + uiType.Name);
    }

    public static UIBindVo? GetBindVoByType<T>() => GetBindVoByType(typeof(T));

    public static UIBindVo? GetBindVoByPath(string? pkgName, string? resName)
    {
        if (string.IsNullOrEmpty(pkgName) || string.IsNullOrEmpty(resName))
        {
            return Missing("空名称 无法取到这个包信息 请检查");
        }

        if (!g_UIPathToPkgInfo.TryGetValue(pkgName, out Dictionary<string, UIBindVo>? package))
        {
            return Missing("不存在这个包信息 请检查 " + pkgName);
        }

        return package.TryGetValue(resName, out UIBindVo vo) ? vo : Missing("未获取到这个包信息 请检查  " + pkgName + " " + resName);
    }

    public static UIBindVo? GetBindVoByPanelName(string? panelName)
    {
        if (string.IsNullOrEmpty(panelName))
        {
            return Missing("空名称 无法取到这个包信息 请检查");
        }

        return g_UIPanelNameToPkgInfo.TryGetValue(panelName, out UIBindVo vo) ? vo : Missing("未获取到这个包信息 请检查  " + panelName);
    }

    /// <summary>Empties the registry for a new start; the list of descriptors stays.</summary>
    public static void Reset()
    {
        g_UITypeToPkgInfo.Clear();
        g_UIPathToPkgInfo.Clear();
        g_UIPanelNameToPkgInfo.Clear();
        IsInit = false;
    }

    /// <summary>
    /// UIBindVo is a struct, so the default left by a failed TryGetValue would look like a
    /// descriptor; null lets callers tell a miss.
    /// </summary>
    private static UIBindVo? Missing(string text)
    {
        Log.Error(text);
        return null;
    }
}
