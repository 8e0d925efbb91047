using cfg;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The pages of the mode selection.</summary>
public sealed class SelectModeTabList(Transform parent, Transform template) : CommonTabList(parent, template)
{
    private bool unLockRank;

    public void SetUnlock(bool isUnlocked) => unLockRank = isUnlocked;

    public SelectTabItem AddTabItem(string name, Transform content, ModeSelectType type, Action<SelectTabItem> action)
    {
        SelectTabItem tab = new(name, TsfTabList, CloneTemplate(), content, type);
        tab.ShowLock(type == ModeSelectType.RankedMatch && !unLockRank);
        return Add(tab, () => action(tab));
    }

    /// <summary>-1 when there is no such page.</summary>
    public int FindTabItemByModeSelectType(ModeSelectType type) => TabItems.FindIndex(tab => ((SelectTabItem)tab).Type == type);

    public void ClickIndex(ModeSelectType type)
    {
        if (FindTabItemByModeSelectType(type) is >= 0 and var index)
        {
            TabItems[index].OnClick();
        }
    }

    public void ClickFirst() => TabItems[0].OnClick();
}
