namespace Tovan.Vantorra.Config;

/// <summary>The loaded application properties.</summary>
public interface IConfigManager
{
    bool ContainsKey(string key);

    bool GetBoolean(string key, bool defaultValue = false);

    float GetFloat(string key, float defaultValue = 0);

    int GetInt(string key, int defaultValue = 0);

    long GetLong(string key, long defaultValue = 0);

    string? GetString(string key, string? defaultValue = null);

    string? GetFormattedString(string key, params object?[] args);

    DateTime GetDateTime(string key);

    DateTime GetDateTime(string key, DateTime defaultValue);

    Version GetVersion(string key);

    Version? GetVersion(string key, Version? defaultValue);

    T? GetObject<T>(string key, T? defaultValue = default);

    object?[] GetArray(string key, Type type);

    object?[]? GetArray(string key, Type type, object?[]? defaultValue);

    T[] GetArray<T>(string key);

    T[]? GetArray<T>(string key, T[]? defaultValue);

    object? GetProperty(string key);

    void AddProperty(string key, object value);

    void SetProperty(string key, object value);

    void RemoveProperty(string key);

    void Clear();
}
