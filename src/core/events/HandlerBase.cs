using Tovan.Engine;

namespace Tovan.Core;

/// <summary>The listeners of one named event for one number of arguments.</summary>
internal abstract class HandlerBase(string eventName)
{
    protected readonly string _eventName = eventName;

    public virtual void Invoke()
    {
    }

    public virtual void Invoke(object? param1)
    {
    }

    public virtual void Invoke(object? param1, object? param2)
    {
    }

    public virtual void Invoke(object? param1, object? param2, object? param3)
    {
    }

    public virtual void Invoke(object? param1, object? param2, object? param3, object? param4)
    {
    }

    public virtual void AddListener(object? listener)
    {
    }

    public virtual void RemoveListener(object? listener)
    {
    }

    /// <summary>Takes a loose argument as the declared type. None passes for every type and becomes that type's default.</summary>
    protected bool Read<T>(object? value, string label, out T typed)
    {
        if (value is T fits)
        {
            typed = fits;
            return true;
        }

        typed = default!;
        if (value is null)
        {
            return true;
        }

        Log.Error($"事件： {_eventName}参数类型错误，{label}类型为： {typeof(T).FullName}");
        return false;
    }
}
