namespace QaviFramework;

/// <summary>One shared empty instance, for callers that only read it.</summary>
public static class EmptyValue<T>
    where T : new()
{
    public static T Value { get; } = new();
}
