using System.Runtime.CompilerServices;

namespace Tovan.Core;

/// <summary>The name of an event and the types of what it carries. A listener or a raiser with others does not compile.</summary>
/// <param name="name">The event's text on the bus; without one, the name of the field that holds the key.</param>
public sealed class GameEvent([CallerMemberName] string name = "")
{
    public string Name { get; } = name;
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T>([CallerMemberName] string name = "")
{
    public string Name { get; } = name;
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T1, T2>([CallerMemberName] string name = "")
{
    public string Name { get; } = name;
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T1, T2, T3>([CallerMemberName] string name = "")
{
    public string Name { get; } = name;
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T1, T2, T3, T4>([CallerMemberName] string name = "")
{
    public string Name { get; } = name;
}
