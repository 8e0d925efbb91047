namespace SceneToolkit;

/// <summary>Takes back one registration, once.</summary>
public struct CommonCommand(Action unRegister) : ICommand
{
    private Action? _unRegister = unRegister;

    public void Execute()
    {
        Action? unRegister = _unRegister;
        _unRegister = null;
        unRegister?.Invoke();
    }
}
