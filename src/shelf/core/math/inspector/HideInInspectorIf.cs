namespace Tovan.Vantorra.Car;

/// <summary>Lets an editor hide a field depending on another one. The game never reads it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public class HideInInspectorIf(string propertyToCheck, bool hideInInspector) : Attribute
{
    public readonly string PropertyToCheck = propertyToCheck;
    public readonly bool HideInInspector = hideInInspector;
}
