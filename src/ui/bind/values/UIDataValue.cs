using Tovan.Engine;

namespace QaviBind;

/// <summary>One observable value of a screen, seen without its type.</summary>
[ContentRecord]
public abstract class UIDataValue
{
    private Action? m_OnValueChangAction;

    public abstract EUIBindDataType UIBindDataType { get; }

    /// <summary>The type of what it holds.</summary>
    public abstract Type UIDataValueType { get; }

    /// <summary>A forced copy that tells everybody.</summary>
    public abstract bool SetValueFrom(UIDataValue? dataValue);

    /// <summary>A listener is held once, at the end of the order.</summary>
    public void AddValueChangeAction(Action callback)
    {
        m_OnValueChangAction -= callback;
        m_OnValueChangAction += callback;
    }

    public void RemoveValueChangeAction(Action callback) => m_OnValueChangAction -= callback;

    public void InvokeValueChangAction() => Tell(m_OnValueChangAction, static listeners => listeners());

    /// <summary>The first listener that fails ends the round: the error is logged and goes on to whoever set the value.</summary>
    private protected static void Tell<T>(T? listeners, Action<T> call)
        where T : Delegate
    {
        if (listeners is null)
        {
            return;
        }

        try
        {
            call(listeners);
        }
        catch (Exception error)
        {
            QaviFramework.Logger.LogError(error);
            throw;
        }
    }
}
