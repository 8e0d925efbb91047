using QaviFramework;
using Tovan.Engine;

namespace QaviBind;

/// <summary>The named components of a screen resource.</summary>
public sealed class UIBindComponentTable : Component
{
    private Dictionary<string, Component?> m_AllBindDic = [];

    /// <summary>Filled by the layout; nobody changes it afterwards.</summary>
    public Dictionary<string, Component?> AllBindDic
    {
        get => m_AllBindDic;
        set => m_AllBindDic = value;
    }

    public Component? FindComponent(string comName)
    {
        Component? found = m_AllBindDic.GetValueOrDefault(comName);
        if (!found)
        {
            Logger.LogErrorContext(this, " " + Name + " 组件表中没有这个组件 " + comName);
        }

        return found;
    }

    /// <exception cref="InvalidCastException">The component has another class.</exception>
    public T? FindComponent<T>(string comName) where T : class => (T?)(object?)FindComponent(comName);
}
