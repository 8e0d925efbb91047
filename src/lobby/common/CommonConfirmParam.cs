namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What a dialogue asks.</summary>
public sealed class CommonConfirmParam
{
    public string Title = "";
    public string Content = "";
    public Action? ConfirmCallback;
    public Action? RefuseCallback;

    /// <summary>News are only taken note of, unless there is something to decide.</summary>
    public bool CanRefuse;
}
