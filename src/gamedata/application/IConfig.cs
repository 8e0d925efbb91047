namespace Tovan.Vantorra.Config;

/// <summary>Values by key, read in the type the reader wants. An absent key gives the default.</summary>
public interface IConfig
{
    bool IsEmpty { get; }

    bool ContainsKey(string key);

    IEnumerator<string> GetKeys();

    /// <summary>The keys that begin with the prefix and a point.</summary>
    IEnumerator<string> GetKeys(string prefix);

    /// <summary>The stored value as it is, or null.</summary>
    object? GetProperty(string key);

    /// <exception cref="FormatException">The stored value does not fit the type.</exception>
    T? GetProperty<T>(string key, T? defaultValue);

    object? GetProperty(string key, Type type, object? defaultValue);

    bool GetBoolean(string key, bool defaultValue = false);

    float GetFloat(string key, float defaultValue = 0);

    double GetDouble(string key, double defaultValue = 0);

    short GetShort(string key, short defaultValue = 0);

    int GetInt(string key, int defaultValue = 0);

    long GetLong(string key, long defaultValue = 0);

    string? GetString(string key, string? defaultValue = null);

    /// <summary>The text with its place-holders filled.</summary>
    string? GetFormattedString(string key, params object?[] args);

    DateTime GetDateTime(string key);

    DateTime GetDateTime(string key, DateTime defaultValue);

    /// <summary>1.0.0 when the key is absent.</summary>
    Version GetVersion(string key);

    Version? GetVersion(string key, Version? defaultValue);

    T? GetObject<T>(string key, T? defaultValue = default);

    /// <summary>The parts of a list with commas; null stands for a part that does not fit the type.</summary>
    object?[] GetArray(string key, Type type);

    object?[]? GetArray(string key, Type type, object?[]? defaultValue);

    T[] GetArray<T>(string key);

    T[]? GetArray<T>(string key, T[]? defaultValue);

    /// <summary>A view of the keys below a prefix, without it.</summary>
    IConfig Subset(string prefix);

    /// <summary>An existing value stays.</summary>
    void AddProperty(string key, object value);

    /// <summary>Adds or replaces.</summary>
    void SetProperty(string key, object value);

    void RemoveProperty(string key);

    void Clear();
}
