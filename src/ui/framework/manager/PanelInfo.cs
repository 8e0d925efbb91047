using QaviBind;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>What the panel manager knows of a panel, whether it is open or not.</summary>
public sealed class PanelInfo(string name, UIBindVo bind) : IPanelInfo
{
    public string Name => name;

    public string PkgName => bind.PkgName;

    public string ResName => bind.ResName;

    public string ResPath => bind.ResPath;

    /// <summary>The panel while there is one: open, hidden or in the cache.</summary>
    public BasePanel? UIBasePanel { get; private set; }

    public bool IsClosing { get; internal set; }

    public bool ActiveSelf => UIBasePanel is { ActiveSelf: true };

    public void Reset(UIBase? uiBase)
    {
        if (uiBase is null or BasePanel)
        {
            UIBasePanel = (BasePanel?)uiBase;
        }
        else
        {
            Log.Error("当前UI 不是Panel 请检查 " + PkgName + " " + ResName);
        }
    }
}
