namespace Tovan.Engine.Behaviour;

/// <summary>The named values that the tasks of a tree share with each other and with the game.</summary>
public sealed class Blackboard
{
    private readonly Dictionary<string, Variable> _variables = [];

    /// <summary>False when there is no variable of this name and type.</summary>
    public bool TryGet<T>(string name, out T value)
    {
        if (_variables.GetValueOrDefault(name) is Variable<T> variable)
        {
            value = variable.Value;
            return true;
        }

        value = default!;
        return false;
    }

    /// <summary>The default of the type where the variable is missing.</summary>
    public T Get<T>(string name) => TryGet(name, out T value) ? value : default!;

    /// <summary>Makes the variable when it is missing; one of another type is replaced.</summary>
    public void Set<T>(string name, T value) => Use<T>(name).Value = value;

    internal Variable? Find(string name) => _variables.GetValueOrDefault(name);

    internal Variable<T> Use<T>(string name)
    {
        if (_variables.GetValueOrDefault(name) is Variable<T> known)
        {
            return known;
        }

        Variable<T> made = new();
        _variables[name] = made;
        return made;
    }
}
