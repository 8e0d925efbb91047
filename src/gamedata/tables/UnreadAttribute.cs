namespace cfg;

/// <summary>Stored tables have this column, but the game goes by something else: a change there does nothing.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class UnreadAttribute : Attribute;
