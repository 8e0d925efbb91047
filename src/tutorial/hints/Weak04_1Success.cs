namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>The player has opened the map for an air drop that comes down at that time, in Unix milliseconds.</summary>
public readonly record struct Weak04_1Success(long EndTimestamp);
