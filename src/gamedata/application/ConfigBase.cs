using System.Text;
using Tovan.Core;
using Tovan.Core.Utils;

namespace Tovan.Vantorra.Config;

/// <summary>Typed reading over any store of values by key.</summary>
public abstract class ConfigBase : IConfig
{
    protected const string KEY_DELIMITER = ".";

    protected static readonly Version DEFAULT_VERSION = new(1, 0, 0);
    protected static readonly DateTime DEFAULT_DATETIME = new(0);

    private static readonly BuiltinTypeConverter s_builtin = new();

    private readonly List<ITypeConverter> converters = [s_builtin];

    /// <param name="extraConverters">Go before the built-in one, the last first.</param>
    protected ConfigBase(params ReadOnlySpan<ITypeConverter> extraConverters)
    {
        foreach (ITypeConverter converter in extraConverters)
        {
            converters.Insert(0, converter);
        }
    }

    public abstract bool IsEmpty { get; }

    public abstract IEnumerator<string> GetKeys();

    public abstract bool ContainsKey(string key);

    public abstract object? GetProperty(string key);

    public abstract void AddProperty(string key, object value);

    public abstract void RemoveProperty(string key);

    public abstract void SetProperty(string key, object value);

    public abstract void Clear();

    public virtual IEnumerator<string> GetKeys(string prefix) =>
        new FilterEnumerator<string>(GetKeys(), key => key.StartsWith(prefix + KEY_DELIMITER, StringComparison.Ordinal));

    public virtual T? GetProperty<T>(string key, T? defaultValue) => GetProperty(key) is { } raw ? (T)ConvertTo(typeof(T), raw) : defaultValue;

    public virtual object? GetProperty(string key, Type type, object? defaultValue) => GetProperty(key) is { } raw ? ConvertTo(type, raw) : defaultValue;

    public virtual bool GetBoolean(string key, bool defaultValue = false) => GetProperty(key, defaultValue);

    public virtual float GetFloat(string key, float defaultValue = 0) => GetProperty(key, defaultValue);

    public double GetDouble(string key, double defaultValue = 0) => GetProperty(key, defaultValue);

    public short GetShort(string key, short defaultValue = 0) => GetProperty(key, defaultValue);

    public virtual int GetInt(string key, int defaultValue = 0) => GetProperty(key, defaultValue);

    public virtual long GetLong(string key, long defaultValue = 0) => GetProperty(key, defaultValue);

    public virtual string? GetString(string key, string? defaultValue = null) => GetProperty(key, defaultValue);

    public virtual string? GetFormattedString(string key, params object?[] args) =>
        GetString(key) is { } format ? string.Format(System.Globalization.CultureInfo.InvariantCulture, format, args) : null;

    public virtual DateTime GetDateTime(string key) => GetDateTime(key, DEFAULT_DATETIME);

    public virtual DateTime GetDateTime(string key, DateTime defaultValue) => GetProperty(key, defaultValue);

    public virtual Version GetVersion(string key) => GetVersion(key, DEFAULT_VERSION)!;

    public virtual Version? GetVersion(string key, Version? defaultValue) => GetProperty(key, defaultValue);

    public virtual T? GetObject<T>(string key, T? defaultValue = default) => GetProperty(key, defaultValue);

    public virtual object?[] GetArray(string key, Type type) => GetArray(key, type, [])!;

    public virtual object?[]? GetArray(string key, Type type, object?[]? defaultValue) =>
        Parts(key, type) is { } parts ? Array.ConvertAll(parts, part => TryConvert(type, part)) : defaultValue;

    public virtual T[] GetArray<T>(string key) => GetArray<T>(key, [])!;

    public virtual T[]? GetArray<T>(string key, T[]? defaultValue) =>
        GetProperty(key) is T[] stored ? stored
        : Parts(key, typeof(T)) is { } parts ? Array.ConvertAll(parts, part => TryConvert(typeof(T), part) is T value ? value : default!)
        : defaultValue;

    public virtual IConfig Subset(string prefix) =>
        string.IsNullOrEmpty(prefix) ? throw new ArgumentException("the prefix is null or empty", nameof(prefix)) : new SubsetConfig(this, prefix);

    public override string ToString()
    {
        StringBuilder text = new(GetType().Name + "{ \r\n");
        for (IEnumerator<string> keys = GetKeys(); keys.MoveNext();)
        {
            text.Append($"  {keys.Current} = {GetProperty(keys.Current)}\r\n");
        }

        return text.Append('}').ToString();
    }

    /// <exception cref="FormatException">The value does not fit the type.</exception>
    /// <exception cref="NotSupportedException">No converter knows the type.</exception>
    public virtual object ConvertTo(Type type, object value)
    {
        string message = $"This value \"{value}\" cannot be converted to the type \"{type.Name}\"";
        ITypeConverter converter = converters.Find(c => c.Support(type)) ?? throw new NotSupportedException(message);
        try
        {
            return converter.Convert(type, value);
        }
        catch (Exception error) when (error is not FormatException)
        {
            throw new FormatException(message, error);
        }
    }

    /// <summary>Null for an absent key or an empty text.</summary>
    private object[]? Parts(string key, Type type) => GetProperty(key) switch
    {
        null or "" => null,
        string text => StringSpliter.Split(text, ','),
        Array list => [.. list.Cast<object>()],
        { } other => throw new FormatException($"This value \"{other}\" cannot be converted to an \"{type.Name}\" array."),
    };

    /// <summary>One broken part does not cost the rest of the list.</summary>
    private object? TryConvert(Type type, object part)
    {
        try
        {
            return ConvertTo(type, part);
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
