using Tovan.Engine;

namespace QaviFramework;

/// <summary>What each red dot stands for, in words.</summary>
public sealed class RedDotKeyAsset : DataAsset
{
    private Dictionary<int, RedDotKeyData> m_AllRedDotDic = [];

    public Dictionary<int, RedDotKeyData> AllRedDotDic
    {
        get => m_AllRedDotDic;
        set => m_AllRedDotDic = value;
    }
}

/// <summary>The words for one red dot.</summary>
public sealed class RedDotKeyData
{
    public RedDotKeyData()
    {
    }

    public RedDotKeyData(int id, string des = "") => (Id, Des) = (id, des);

    public int Id { get; set; } = 1;

    public string Des { get; set; } = "";

    public void ChangeDes(string des) => Des = des;
}
