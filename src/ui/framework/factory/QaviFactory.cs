using QaviBind;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Makes screens: a copy of the layout, and on it the objects of the screen's class and of all parts inside.</summary>
/// <remarks>Where something is missing or a screen cannot start, the log says so and the result is none.</remarks>
public static class QaviFactory
{
    public static SceneObject? InstantiateGameObject(string? pkgName, string resName) => InstantiateUnder(null, pkgName, resName);

    public static GameTask<SceneObject?> InstantiateGameObjectAsync(string? pkgName, string resName) => InstantiateUnderAsync(null, pkgName, resName);

    /// <summary>Gives the use of the template back. The copy itself stays.</summary>
    public static void Destroy(SceneObject? obj) => QaviLoadHelper.ReleaseInstantiate(obj);

    public static void Destroy(UIBase uiBase)
    {
        if (uiBase.OwnerGameObject is null)
        {
            Log.Error("此UI 是空对象 请检查" + uiBase.UIPkgName + " " + uiBase.UIResName);
            return;
        }

        Destroy(uiBase.OwnerGameObject);
    }

    public static void SetParent(RectTransform rect, Transform? parent)
    {
        rect.SetParent(parent, keepWorldPose: false);
        QaviRectFactory.AutoReset(rect);
    }

    /// <summary>Makes the screen of an object that stands there already, and puts it under the parent.</summary>
    public static UIBase? CreateByObjVo(UIBindVo vo, SceneObject obj, RectTransform? parent)
    {
        if (FindTable(obj) is not { } table)
        {
            return null;
        }

        SetParent((RectTransform)obj.Transform, parent ? parent : PanelMgr.Inst.UICache);
        return Bind(vo, table);
    }

    /// <summary>Makes the screens of the parts inside a layout, the innermost first.</summary>
    public static void CreateComponent(UIBindCDETable cdeTable)
    {
        foreach (UIBindCDETable child in cdeTable.AllChildCdeTable)
        {
            if (!child)
            {
                Log.Error(cdeTable.Name + " 存在null对象的childCde 检查是否因为删除或丢失或未重新生成");
                continue;
            }

            if (UIBindHelper.GetBindVoByPath(child.PkgName, child.ResName) is { } vo && Bind(vo, child) is { } made)
            {
                cdeTable.AddUIBase(child.Name, made);
            }
        }
    }

    public static UIBase? Create(UIBindVo vo, RectTransform? parent) => Finish(vo, InstantiateUnder(parent, vo.PkgName, vo.ResPath), parent);

    public static UIBase? Create(string pkgName, string resName) => Instantiate(pkgName, resName, null);

    public static T? Create<T>() where T : UIBase => Instantiate<T>(null);

    public static UIBase? CreatePanel(PanelInfo panelInfo) => Create(panelInfo.PkgName, panelInfo.ResName);

    /// <summary>Makes the screen of a view that a panel's layout holds. It stays where it is.</summary>
    public static UIBase? CreateCommon(string pkgName, string resName, SceneObject obj) =>
        UIBindHelper.GetBindVoByPath(pkgName, resName) is { } vo && FindTable(obj) is { } table ? Bind(vo, table) : null;

    public static T? Instantiate<T>(RectTransform? parent) where T : UIBase => UIBindHelper.GetBindVoByType<T>() is { } vo ? Instantiate<T>(vo, parent) : null;

    public static T? Instantiate<T>(UIBindVo vo, RectTransform? parent) where T : UIBase => (T?)Create(vo, parent);

    public static UIBase? Instantiate(Type uiType, RectTransform? parent) => UIBindHelper.GetBindVoByType(uiType) is { } vo ? Create(vo, parent) : null;

    public static UIBase? Instantiate(UIBindVo vo, RectTransform? parent) => Create(vo, parent);

    public static UIBase? Instantiate(string pkgName, string resName, RectTransform? parent) =>
        UIBindHelper.GetBindVoByPath(pkgName, resName) is { } vo ? Create(vo, parent) : null;

    public static async GameTask<UIBase?> CreateAsync(UIBindVo vo, RectTransform? parent)
    {
        parent = parent ? parent : PanelMgr.Inst.UICache;
        SceneObject? made = await InstantiateUnderAsync(parent, vo.PkgName, vo.ResPath);
        if (parent)
        {
            return Finish(vo, made, parent);
        }

        // Its place has gone while the layout was loading, and nobody would ever see it.
        EngineObject.Destroy(made);
        return null;
    }

    public static GameTask<UIBase?> CreatePanelAsync(PanelInfo panelInfo) => InstantiateAsync(panelInfo.PkgName, panelInfo.ResName, null);

    public static GameTask<UIBase?> InstantiateAsync(UIBindVo vo, RectTransform? parent) => CreateAsync(vo, parent);

    public static GameTask<UIBase?> InstantiateAsync(Type uiType, RectTransform? parent) => CreateKnownAsync(UIBindHelper.GetBindVoByType(uiType), parent);

    public static GameTask<UIBase?> InstantiateAsync(string pkgName, string resName, RectTransform? parent) =>
        CreateKnownAsync(UIBindHelper.GetBindVoByPath(pkgName, resName), parent);

    public static async GameTask<T?> InstantiateAsync<T>(RectTransform? parent) where T : UIBase => (T?)await InstantiateAsync(typeof(T), parent);

    public static async GameTask<T?> InstantiateAsync<T>(UIBindVo vo, RectTransform? parent) where T : UIBase => (T?)await CreateAsync(vo, parent);

    private static GameTask<UIBase?> CreateKnownAsync(UIBindVo? vo, RectTransform? parent) =>
        vo is { } found ? CreateAsync(found, parent) : GameTask.FromResult<UIBase?>(null);

    // SPEED: the copy is made under its parent at once, so that its elements are measured and placed only once.
    private static SceneObject? InstantiateUnder(RectTransform? parent, string? pkgName, string resName) =>
        Follow(pkgName, resName, QaviLoadHelper.LoadAssetInstantiate(pkgName, resName, parent));

    private static async GameTask<SceneObject?> InstantiateUnderAsync(RectTransform? parent, string? pkgName, string resName) =>
        Follow(pkgName, resName, await QaviLoadHelper.LoadAssetAsyncInstantiate(pkgName, resName, parent));

    private static SceneObject? Follow(string? pkgName, string resName, SceneObject? made)
    {
        if (made is null)
        {
            Log.Error("没有加载到这个资源 " + pkgName + "/" + resName);
            return null;
        }

        made.GetOrAddComponent<QaviReleaseInstantiate>();
        return made;
    }

    private static UIBase? Finish(UIBindVo vo, SceneObject? made, RectTransform? parent)
    {
        if (made is null)
        {
            return null;
        }

        UIBase? screen = CreateByObjVo(vo, made, parent);
        if (screen is null)
        {
            EngineObject.Destroy(made);
        }
        else if (screen is not BasePanel)
        {
            // Panels are switched on by their open; all others show from the start.
            TellEnabled(screen.m_CDETable);
        }

        return screen;
    }

    private static void TellEnabled(UIBindCDETable table)
    {
        foreach (UIBindCDETable child in table.AllChildCdeTable)
        {
            if (child)
            {
                TellEnabled(child);
            }
        }

        table.UIBase?.CatchUpOnEnable();
    }

    private static UIBindCDETable? FindTable(SceneObject obj)
    {
        UIBindCDETable? table = obj.GetComponent<UIBindCDETable>();
        if (table is null)
        {
            Log.Error(obj.Name + " 没有 UIBindCDETable 组件 无法创建 请检查");
        }

        return table;
    }

    private static UIBase? Bind(UIBindVo vo, UIBindCDETable table)
    {
        CreateComponent(table);
        UIBase screen = (UIBase)(vo.Create is { } create ? create() : Activator.CreateInstance(vo.CreatorType)!);
        try
        {
            screen.InitUIBase(vo, table.SceneObject);
            return screen;
        }
        catch (Exception)
        {
            // The screen has written down why. Half of one would only fail again at the next touch.
            return null;
        }
    }
}
