namespace Tovan.Core;

/// <summary>Declares the arguments of a named event as C# would write them, each with a name if that says more: <c>"string key, int value"</c>. A bar parts the forms of an event that has several.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CarriesAttribute(string arguments) : Attribute
{
    public string Arguments { get; } = arguments;
}
