using Tovan.Engine;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>Makes the rows of the wheel page.</summary>
public sealed class WheelConfigList(Transform parent, Transform template)
{
    public Transform TsfTabList => parent;

    public Transform TsfTabItem => template;

    public WheelConfigItem AddItem(string title, string nameModify, string nameLimit, Action<WheelConfigItem> actionValueChanged)
    {
        SceneObject row = SceneObject.Instantiate(template.SceneObject, parent);
        row.SetActive(true);
        WheelConfigItem item = row.GetComponent<WheelConfigItem>()!;
        item.Init(title, nameModify, nameLimit, actionValueChanged);
        return item;
    }

    /// <summary>The page itself sets its sliders back.</summary>
    public void DefaultSliders()
    {
    }
}
