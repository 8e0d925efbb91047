namespace QaviFramework;

/// <summary>A prefix shared by several stored values, such as a player's number. The version rises whenever the key changes.</summary>
public interface IGroupKey
{
    int Version { get; }

    string Key { get; }
}
