namespace Tovan.Vantorra.Car;

/// <summary>Groups a field under a heading that an editor can fold away. The game never reads it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FoldoutAttribute(string name, bool foldout) : Attribute
{
    public readonly string Name = name;
    public readonly bool Foldout = foldout;
}
