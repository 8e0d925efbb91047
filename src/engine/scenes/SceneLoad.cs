namespace Tovan.Engine;

/// <summary>A scene on its way in. With activation held back, progress stops at 0.9 until it is allowed.</summary>
public sealed class SceneLoad
{
    private readonly GameTask _end = new();

    internal SceneLoad(string location) => Location = location;

    public string Location { get; }

    public float Progress { get; internal set; }

    public bool IsDone => _end.IsDone;

    public bool AllowActivation { get; set; } = true;

    /// <summary>The scene, or null when the location has none.</summary>
    public Scene? Scene { get; internal set; }

    public GameTask End => _end;

    public GameTaskAwaiter GetAwaiter() => _end.GetAwaiter();

    internal void Finish() => _end.Complete();
}
