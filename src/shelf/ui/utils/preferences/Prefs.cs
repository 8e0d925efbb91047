using Tovan.Engine;

namespace QaviFramework;

/// <summary>One stored value. The store is read once and written only on a change; with a group, each of its keys has a value of its own.</summary>
/// <remarks>A copy carries a cache of its own: keep one handle for each key.</remarks>
public struct Prefs<T>
{
    private const int NotFormed = int.MinValue;

    private readonly string m_valueKey;
    private readonly IGroupKey? m_groupKey;
    private readonly IPrefsAccessor m_accessor;
    private readonly T m_defValue;
    private T m_value;
    private string m_key;
    private RwFlag m_rwFlag;
    private int m_groupKeyVer = NotFormed;

    public Prefs(string key, IGroupKey? groupKey, T defValue, IPrefsAccessor accessor)
    {
        m_key = m_valueKey = key;
        m_groupKey = groupKey;
        m_accessor = accessor;
        m_value = m_defValue = defValue;
        UpdateKey();
    }

    /// <summary>Reads and writes one type in the store.</summary>
    public interface IPrefsAccessor
    {
        bool HasKey(string key);

        T Get(string key);

        void Set(string key, T value);
    }

    public T Value
    {
        get
        {
            UpdateKey();
            if (!m_rwFlag.Overlaps(RwFlag.Full))
            {
                // A value from before there were groups counts for all of them.
                m_value = m_accessor.HasKey(m_key) ? m_accessor.Get(m_key)
                    : m_groupKey is not null && m_accessor.HasKey(m_valueKey) ? m_accessor.Get(m_valueKey)
                    : m_defValue;
                m_rwFlag.MarkSelf(RwFlag.Read);
            }

            return m_value;
        }

        set
        {
            UpdateKey();
            if (m_rwFlag.Overlaps(RwFlag.Full) && EqualityComparer<T>.Default.Equals(m_value, value))
            {
                return;
            }

            m_value = value;
            m_rwFlag.MarkSelf(RwFlag.Write);
            m_accessor.Set(m_key, value);
        }
    }

    /// <summary>Afterwards this handle reads as zero or nothing, a new one as its default.</summary>
    public void Delete()
    {
        UpdateKey(notWrite: true);
        m_value = default!;
        m_groupKeyVer = NotFormed;
        m_rwFlag.MarkSelf(RwFlag.Write);
        Preferences.DeleteKey(m_key);
    }

    /// <summary>Follows the group: what was written moves along to its new key.</summary>
    public void UpdateKey(bool notWrite = false)
    {
        if (m_groupKey is null || m_groupKey.Version == m_groupKeyVer)
        {
            return;
        }

        string oldKey = m_key;
        m_groupKeyVer = m_groupKey.Version;
        m_key = StrUtil.Concat(m_groupKey.Key, "|", m_valueKey);
        if (m_rwFlag.Has(RwFlag.Write) && oldKey != m_key)
        {
            Preferences.DeleteKey(oldKey);
            if (!notWrite)
            {
                m_accessor.Set(m_key, m_value);
            }
        }

        m_rwFlag.UnmarkSelf(RwFlag.Read);
    }
}
