using Tovan.Core.Utils;

namespace Tovan.Vantorra.Config;

/// <summary>The keys of another store below a prefix, read and written without it.</summary>
public sealed class SubsetConfig(ConfigBase parent, string prefix) : ConfigBase
{
    public override bool IsEmpty
    {
        get
        {
            using IEnumerator<string> keys = GetKeys();
            return !keys.MoveNext();
        }
    }

    public override IEnumerator<string> GetKeys() => new TransformEnumerator<string, string>(parent.GetKeys(prefix), GetChildKey);

    public override bool ContainsKey(string key) => parent.ContainsKey(GetParentKey(key));

    public override object? GetProperty(string key) => parent.GetProperty(GetParentKey(key));

    public override void AddProperty(string key, object value) => parent.AddProperty(GetParentKey(key), value);

    public override void SetProperty(string key, object value) => parent.SetProperty(GetParentKey(key), value);

    public override void RemoveProperty(string key) => parent.RemoveProperty(GetParentKey(key));

    public override void Clear()
    {
        List<string> keys = [];
        for (IEnumerator<string> all = parent.GetKeys(prefix); all.MoveNext();)
        {
            keys.Add(all.Current);
        }

        keys.ForEach(parent.RemoveProperty);
    }

    /// <summary>Views of views sit on the root store with the joined prefix.</summary>
    public override IConfig Subset(string prefix) => parent.Subset(GetParentKey(prefix));

    private string GetParentKey(string key)
    {
        ArgumentException.ThrowIfNullOrEmpty(key);
        return prefix + KEY_DELIMITER + key;
    }

    private string GetChildKey(string parentKey) => parentKey.StartsWith(prefix, StringComparison.Ordinal)
        ? parentKey[(prefix.Length + KEY_DELIMITER.Length)..]
        : throw new ArgumentException($"The parent key '{parentKey}' is not in the subset.");
}
