using Tovan.Engine;

namespace QaviFramework;

/// <summary>Knows which things of the interface want the player's attention, and how many.</summary>
public sealed class RedDotMgr : MgrSingleton<RedDotMgr>
{
    private const string RedDotConfigAssetName = "RedDotConfigAsset";
    private const string RedDotKeyAssetName = "RedDotKeyAsset";

    /// <summary>Seconds between two looks at new counts.</summary>
    private const float RefreshInterval = 0.5f;

    private readonly Dictionary<ERedDotKeyType, RedDotData> m_AllRedDotData = [];
    private readonly Dictionary<ERedDotKeyType, RedDotKeyData> m_AllRedDotKeyData = [];
    private readonly HashSet<RedDotData> m_DirtyData = [];
    private int m_LoopId;

    public IReadOnlyDictionary<ERedDotKeyType, RedDotData> AllRedDotData => m_AllRedDotData;

    public IReadOnlyDictionary<ERedDotKeyType, RedDotKeyData> AllRedDotKeyData => m_AllRedDotKeyData;

    public RedDotData? GetData(ERedDotKeyType key)
    {
        if (m_AllRedDotData.TryGetValue(key, out RedDotData? data))
        {
            return data;
        }

        if (!Disposed)
        {
            Log.Error("没有获取到这个红点数据 " + key);
        }

        return null;
    }

    /// <summary>Shows within half a second. False when the dot is missing, sums up others or has that count already.</summary>
    public bool SetCount(ERedDotKeyType key, int count)
    {
        if (GetData(key) is not { } data)
        {
            return false;
        }

        m_DirtyData.Remove(data);
        return data.TryDirtySetCount(count) && m_DirtyData.Add(data);
    }

    /// <param name="key">A red dot.</param>
    /// <param name="isReal">Also when the player does not want to see it.</param>
    public int GetCount(ERedDotKeyType key, bool isReal = false) => GetData(key) is { } data ? isReal ? data.RealCount : data.Count : 0;

    public bool SetTips(ERedDotKeyType key, bool tips) => GetData(key) is { } data && data.SetTips(tips);

    public void DeletePlayerTipsPrefs(ERedDotKeyType key) => GetData(key)?.DeletePlayerTipsPrefs();

    /// <summary>Told at once what is shown now, then at each change.</summary>
    public bool AddChanged(ERedDotKeyType key, Action<int> action)
    {
        RedDotData? data = GetData(key);
        data?.AddOnChanged(action);
        return data is not null;
    }

    public bool RemoveChanged(ERedDotKeyType key, Action<int> action)
    {
        RedDotData? data = GetData(key);
        data?.RemoveChanged(action);
        return data is not null;
    }

    public string GetKeyDes(ERedDotKeyType keyType)
    {
        if (m_AllRedDotKeyData.TryGetValue(keyType, out RedDotKeyData? data))
        {
            return data.Des;
        }

        Log.Error("不存在这个key " + keyType);
        return "";
    }

    /// <summary>Loads the descriptions, for whoever inspects red dots.</summary>
    public async GameTask<bool> LoadKeyAsset()
    {
        if (await Load<RedDotKeyAsset>(RedDotKeyAssetName) is not { } asset)
        {
            return false;
        }

        m_AllRedDotKeyData.Clear();
        foreach (RedDotKeyData data in asset.AllRedDotDic.Values)
        {
            m_AllRedDotKeyData[(ERedDotKeyType)data.Id] = data;
        }

        QaviLoadHelper.Release(asset);
        return true;
    }

    protected override async GameTask<bool> MgrAsyncInit()
    {
        if (await Load<RedDotConfigAsset>(RedDotConfigAssetName) is not { } asset)
        {
            return false;
        }

        Build(asset.AllRedDotConfigDic);
        QaviLoadHelper.Release(asset);
        m_DirtyData.Clear();
        m_LoopId = SchedulerMgr.Loop(RefreshDirty, RefreshInterval);
        return true;
    }

    protected override void OnDispose() => SchedulerMgr.StopLoop(m_LoopId);

    /// <summary>Makes the dots anew; the settings asset does it at the start.</summary>
    public void Build(IReadOnlyDictionary<ERedDotKeyType, RedDotConfigData> configs)
    {
        m_AllRedDotData.Clear();
        foreach (ERedDotKeyType key in Enum.GetValues<ERedDotKeyType>().Union(configs.Keys))
        {
            m_AllRedDotData[key] = new RedDotData(configs.GetValueOrDefault(key) ?? new RedDotConfigData { Key = key });
        }

        foreach ((ERedDotKeyType key, RedDotConfigData config) in configs)
        {
            foreach (ERedDotKeyType parent in config.ParentList)
            {
                if (m_AllRedDotData.TryGetValue(parent, out RedDotData? above))
                {
                    m_AllRedDotData[key].AddParent(above);
                }
            }
        }
    }

    /// <summary>Brings new counts to the screen; it happens by itself twice a second.</summary>
    public void RefreshDirty()
    {
        foreach (RedDotData data in m_DirtyData)
        {
            data.RefreshDirtyCount();
        }

        m_DirtyData.Clear();
    }

    private static async GameTask<T?> Load<T>(string name)
        where T : EngineObject
    {
        T? asset = await QaviLoadHelper.LoadAssetAsync<T>(name);
        if (!asset)
        {
            Log.Error("初始化失败 没有加载到目标数据 " + name);
        }

        return asset;
    }
}
