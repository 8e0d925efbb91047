namespace SceneToolkit;

/// <summary>Something to be done once.</summary>
public interface ICommand
{
    void Execute();
}

/// <summary>A command that can be taken back.</summary>
public interface UndoableCommand : ICommand
{
    void Undo();
}
