using Tovan.Engine;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>The tabs of the wheel page.</summary>
public sealed class WheelMenuTabList(Transform parent, Transform template) : CommonTabList(parent, template)
{
    public override WheelMenuItem AddTabItem(string name, Transform? targetContent, Action? action)
    {
        Transform tab = CloneTemplate();
        tab.SceneObject.SetActive(true);
        return Add(new WheelMenuItem(name, TsfTabList, tab, targetContent), action);
    }
}
