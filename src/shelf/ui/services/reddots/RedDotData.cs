/*
 * Keeps the count of one red dot, the player's wish to see it, and its links to parents and
 * children. TrySetCount and TryDirtySetCount accept counts for leaves only, the latter holding
 * them back until RefreshDirtyCount. A change tells the listeners, then has each parent sum its
 * children again, and so climbs for as long as a sum changes.
 */
using System.Globalization;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>One red dot. Those that have others below them show the sum of what these show.</summary>
public sealed class RedDotData
{
    private const int NoCount = -1;

    private readonly string m_PlayerTipsKey;
    private BoolPrefs m_PlayerTipsKeyBoolPrefs;
    private Action<int>? m_OnChangedAction;
    private bool m_ChangeDirty;
    private int m_DirtyCount = NoCount;

    public RedDotData(RedDotConfigData config)
    {
        Config = config;
        // The stored choice hangs on the number of the enum member, so renumbering members would
        // detach it: number 3 is kept under PlayerRedDotTips_3.
        m_PlayerTipsKey = string.Create(CultureInfo.InvariantCulture, $"PlayerRedDotTips_{(int)config.Key}");
        m_PlayerTipsKeyBoolPrefs = new BoolPrefs(m_PlayerTipsKey, defValue: config.SwitchTips);
        // A dot that cannot be switched off shows whatever was stored; for others the stored
        // choice decides, with true as its default.
        Tips = !config.SwitchTips || m_PlayerTipsKeyBoolPrefs.Value;
    }

    public RedDotConfigData Config { get; }

    public ERedDotKeyType Key => Config.Key;

    public List<RedDotStack> StackList { get; } = [];

    public HashSet<RedDotData> ParentList { get; } = [];

    public HashSet<RedDotData> ChildList { get; } = [];

    /// <summary>The player wants to see it.</summary>
    public bool Tips { get; private set; }

    public int RealCount { get; private set; }

    /// <summary>What is shown.</summary>
    public int Count => Tips ? RealCount : 0;

    public void AddParent(RedDotData data)
    {
        // Both directions are needed: parents to pass a change up, children to form the sum.
        // Linking alone does not recount.
        ParentList.Add(data);
        data.ChildList.Add(this);
    }

    /// <summary>Told at once what is shown now.</summary>
    public void AddOnChanged(Action<int> action)
    {
        m_OnChangedAction += action;
        Tell(action);
    }

    public void RemoveChanged(Action<int> action) => m_OnChangedAction -= action;

    /// <summary>At once; refused for a dot that sums up others.</summary>
    public bool TrySetCount(int count) => IsLeaf() && SetCount(count);

    public bool SetCount(int count, RedDotStack? stack = null)
    {
        // An equal count tells nobody, which also ends the climb through the parents.
        if (RealCount == count)
        {
            return false;
        }

        RealCount = count;
        NotifyChange();
        return true;
    }

    public bool SetTips(bool tips, RedDotStack? stack = null)
    {
        if (!Config.SwitchTips)
        {
            Log.Error(Key + " 配置 关闭了红点的开关提示 目前永久提示  禁止修改 ");
            return false;
        }

        if (Tips == tips)
        {
            return false;
        }

        Tips = tips;
        m_PlayerTipsKeyBoolPrefs.Value = tips;
        // RealCount stays, but Count may not: with 3 counted, switching off makes it 0, so the
        // parents must sum again.
        NotifyChange();
        return true;
    }

    public void DeletePlayerTipsPrefs() => m_PlayerTipsKeyBoolPrefs.Delete();

    /// <summary>The count comes with the next refresh. False when there is nothing to change.</summary>
    public bool TryDirtySetCount(int count)
    {
        if (!IsLeaf())
        {
            return false;
        }

        // Returning to the present count cancels a waiting one: at 2, a waiting 5 is dropped when
        // 2 is set.
        if (count == RealCount)
        {
            ResetDirty();
            return false;
        }

        m_ChangeDirty = true;
        m_DirtyCount = count;
        return true;
    }

    public void RefreshDirtyCount()
    {
        if (!m_ChangeDirty)
        {
            Log.Error(Key + " 没有脏标 请勿调用此方法");
            return;
        }

        // Copied first, because ResetDirty overwrites the field with NoCount.
        int count = m_DirtyCount;
        ResetDirty();
        SetCount(count);
    }

    public void ResetDirty()
    {
        m_ChangeDirty = false;
        m_DirtyCount = NoCount;
    }

    /// <summary>Changes are not recorded.</summary>
    public void SetDirtyOS(int count)
    {
    }

    private bool IsLeaf()
    {
        if (ChildList.Count > 0)
        {
            Log.Error(Key + " 配置 不是最后一级红点 请不要直接修改");
        }

        return ChildList.Count == 0;
    }

    private void NotifyChange()
    {
        // Listeners are called one by one, so an exception in one, caught in Tell, keeps neither
        // the others nor the parents from being told.
        foreach (Action<int> listener in Delegate.EnumerateInvocationList(m_OnChangedAction))
        {
            Tell(listener);
        }

        foreach (RedDotData parent in ParentList)
        {
            // Sums what the children show, not what they count: a child with 2 and a switched-off
            // one with 3 give 2.
            parent.SetCount(parent.ChildList.Sum(static child => child.Count));
        }
    }

    private void Tell(Action<int> listener)
    {
        try
        {
            listener(Count);
        }
        catch (Exception error)
        {
            Log.Error("红点改变回调 try报错 请检查原因 " + Key + "  " + error);
        }
    }
}
