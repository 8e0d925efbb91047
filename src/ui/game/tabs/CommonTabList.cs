using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>A strip of tabs made from one template. The chosen tab shows its content, and the others hide theirs.</summary>
public class CommonTabList
{
    private readonly List<TabItem> _tabItems = [];

    public CommonTabList(Transform parent, Transform template)
    {
        TsfTabList = parent;
        TsfTabItem = template;

        // Ends with the element that holds the tabs.
        parent.Listen(UIEventName.TabListEnter, OnTabListEnter);
    }

    public Transform TsfTabList { get; }

    public Transform TsfTabItem { get; }

    protected List<TabItem> TabItems => _tabItems;

    /// <param name="name">Two tabs with one name are chosen together.</param>
    /// <param name="targetContent">Shown while the tab is chosen.</param>
    /// <param name="action">Runs after the tab was chosen.</param>
    public virtual TabItem AddTabItem(string name, Transform? targetContent, Action? action) =>
        Add(new TabItem(name, TsfTabList, CloneTemplate(), targetContent), action);

    public void OnClickTabItem(TabItem clicked)
    {
        foreach (TabItem tab in _tabItems)
        {
            bool isChosen = tab.Name == clicked.Name;
            if (tab.Content)
            {
                // Tabs may share one.
                tab.Content.SceneObject.SetActive(isChosen || tab.Content == clicked.Content);
            }

            tab.HighLight(isChosen);
        }
    }

    public TabItem Get(int idx) => _tabItems[idx];

    public static void SetAnimatorSpeed(Transform transform, float speed)
    {
        if (transform.GetComponent<Animator>() is { } animator)
        {
            animator.Speed = speed;
        }
    }

    /// <summary>The panel has come in: now the tabs may.</summary>
    public void OnTabListEnter()
    {
        foreach (TabItem tab in _tabItems)
        {
            if (tab.Tf)
            {
                SetAnimatorSpeed(tab.Tf, 1);
            }
        }
    }

    /// <summary>A copy whose own motion waits for the panel's.</summary>
    protected Transform CloneTemplate()
    {
        Transform tab = SceneObject.Instantiate(TsfTabItem.SceneObject, TsfTabList).Transform;
        SetAnimatorSpeed(tab, 0);
        return tab;
    }

    protected T Add<T>(T tab, Action? action)
        where T : TabItem
    {
        tab.SetOnClick(clicked =>
        {
            OnClickTabItem(clicked);
            action?.Invoke();
        });
        _tabItems.Add(tab);
        return tab;
    }
}
