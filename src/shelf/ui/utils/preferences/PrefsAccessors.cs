/*
 * Joins Prefs<T> to the Preferences store: the handle decides when to read or write, and the
 * accessor given to its constructor supplies the call for its type. The accessors hold no state,
 * so handles can share one Inst. HasKey asks by key alone, and Prefs<T> calls it before Get, so a
 * missing key yields the handle's default.
 */
using Tovan.Engine;

namespace QaviFramework;

/// <summary>Whole numbers in the stored preferences.</summary>
public sealed class IntAccessor : Prefs<int>.IPrefsAccessor
{
    public static readonly IntAccessor Inst = new();

    public bool HasKey(string key) => Preferences.HasKey(key);

    public int Get(string key) => Preferences.GetInt(key);

    public void Set(string key, int value) => Preferences.SetInt(key, value);
}

/// <summary>Numbers in the stored preferences.</summary>
public sealed class FloatAccessor : Prefs<float>.IPrefsAccessor
{
    public static readonly FloatAccessor Inst = new();

    public bool HasKey(string key) => Preferences.HasKey(key);

    public float Get(string key) => Preferences.GetFloat(key);

    public void Set(string key, float value) => Preferences.SetFloat(key, value);
}

/// <summary>Texts in the stored preferences.</summary>
public sealed class StrAccessor : Prefs<string?>.IPrefsAccessor
{
    public static readonly StrAccessor Inst = new();

    public bool HasKey(string key) => Preferences.HasKey(key);

    public string? Get(string key) => Preferences.GetString(key);

    public void Set(string key, string? value) => Preferences.SetString(key, value);
}
