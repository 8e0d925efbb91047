/*
 * Gives stored values typed handles: each struct wraps one Prefs<T>, which does the caching, group
 * keys and writing, and adds the conversion to a type that an accessor can store. Switches and
 * enums travel as int, lists as one text. Keep a handle in a variable or a field that is not
 * readonly, since reading Value fills the cache inside the struct and a copy would lose it.
 */
using System.Globalization;
using System.Text;

namespace QaviFramework;

/// <summary>A stored whole number.</summary>
public struct IntPrefs(string key, IGroupKey? groupKey = null, int defValue = 0)
{
    private Prefs<int> m_value = new(key, groupKey, defValue, IntAccessor.Inst);

    public int Value
    {
        get => m_value.Value;
        set => m_value.Value = value;
    }

    /// <summary>
    /// The handle arrives as a copy, so a value read here is cached in that copy only.
    /// </summary>
    public static implicit operator int(IntPrefs prefs) => prefs.Value;

    public void Delete() => m_value.Delete();
}

/// <summary>A stored number.</summary>
public struct FloatPrefs(string key, IGroupKey? groupKey = null, float defValue = 0)
{
    private Prefs<float> m_value = new(key, groupKey, defValue, FloatAccessor.Inst);

    public float Value
    {
        get => m_value.Value;
        set => m_value.Value = value;
    }

    public static implicit operator float(FloatPrefs prefs) => prefs.Value;

    public void Delete() => m_value.Delete();
}

/// <summary>A stored text.</summary>
public struct StringPrefs(string key, IGroupKey? groupKey = null, string? defValue = null)
{
    private Prefs<string?> m_value = new(key, groupKey, defValue, StrAccessor.Inst);

    public string? Value
    {
        get => m_value.Value;
        set => m_value.Value = value;
    }

    public static implicit operator string?(StringPrefs prefs) => prefs.Value;

    public void Delete() => m_value.Delete();
}

/// <summary>A stored switch: 1 is on, anything else off.</summary>
public struct BoolPrefs(string key, IGroupKey? groupKey = null, bool defValue = false)
{
    private Prefs<int> m_value = new(key, groupKey, defValue ? 1 : 0, IntAccessor.Inst);

    public bool Value
    {
        get => m_value.Value == 1;
        set => m_value.Value = value ? 1 : 0;
    }

    public static implicit operator bool(BoolPrefs prefs) => prefs.Value;

    /// <summary>
    /// Afterwards this handle reads 0, hence false, even when defValue is true.
    /// </summary>
    public void Delete() => m_value.Delete();
}

/// <summary>A stored choice, kept by its number.</summary>
public struct EnumPrefs<T>(string key, IGroupKey? groupKey = null, T defValue = default)
    where T : struct, Enum
{
    private Prefs<int> m_value = new(key, groupKey, ToInt(defValue), IntAccessor.Inst);

    public T Value
    {
        // A stored number that no member of T has is not refused; it comes back as an unnamed
        // value.
        get => (T)Enum.ToObject(typeof(T), m_value.Value);
        set => m_value.Value = ToInt(value);
    }

    public static implicit operator T(EnumPrefs<T> prefs) => prefs.Value;

    public void Delete() => m_value.Delete();

    /// <summary>
    /// Throws OverflowException for an enum value outside the int range, possible when T is based
    /// on long or uint.
    /// </summary>
    private static int ToInt(T value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);
}

/// <summary>A stored list, kept as one text with "|" between its items.</summary>
public struct ArrPrefs<T>(string key, IGroupKey? groupKey = null)
{
    private Prefs<string?> m_value = new(key, groupKey, "", StrAccessor.Inst);

    /// <summary>
    /// With nothing stored ToArr receives the default text, but null once this handle has been
    /// deleted.
    /// </summary>
    public T[] Get() => StrConv.ToArr<T>(m_value.Value);

    /// <summary>Without items the key goes.</summary>
    public void Set(T[]? value)
    {
        if (value is null || value.Length == 0)
        {
            Delete();
            return;
        }

        StringBuilder text = SbPool.Get();
        foreach (T item in value)
        {
            // The invariant culture keeps the text equal on all machines: 1.5 is not written as
            // "1,5" under another locale.
            text.Append(CultureInfo.InvariantCulture, $"{item}").Append(StrConv.ChrArrSplitLv1);
        }

        // Drops the separator after the last item: "1|2|3|" becomes "1|2|3". The early return
        // above ensures at least one was appended.
        text.Length--;
        m_value.Value = SbPool.PutAndToStr(text);
    }

    public void Delete() => m_value.Delete();
}
