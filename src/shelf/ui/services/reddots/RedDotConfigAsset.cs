using Tovan.Engine;

namespace QaviFramework;

/// <summary>The settings of all red dots.</summary>
public sealed class RedDotConfigAsset : DataAsset
{
    private Dictionary<ERedDotKeyType, RedDotConfigData> m_AllRedDotConfigDic = [];

    public Dictionary<ERedDotKeyType, RedDotConfigData> AllRedDotConfigDic
    {
        get => m_AllRedDotConfigDic;
        set => m_AllRedDotConfigDic = value;
    }

    public RedDotConfigData? GetConfigData(ERedDotKeyType key) => m_AllRedDotConfigDic.GetValueOrDefault(key);
}

/// <summary>The settings of one red dot.</summary>
public sealed class RedDotConfigData
{
    public ERedDotKeyType Key { get; set; }

    /// <summary>Their counts include this one.</summary>
    public List<ERedDotKeyType> ParentList { get; set; } = [];

    /// <summary>The player may switch it off.</summary>
    public bool SwitchTips { get; set; } = true;
}
