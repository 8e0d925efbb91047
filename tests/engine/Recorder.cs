namespace Tovan.Engine.Tests;

/// <summary>Notes each callback it gets, with the name of its object, and can do something in one of them.</summary>
internal class Recorder : Component
{
    public static List<string> Said { get; } = [];

    [Transient]
    public Dictionary<string, Action> Do { get; } = [];

    /// <summary>What was said since the last call.</summary>
    public static string Told()
    {
        string told = string.Join(", ", Said);
        Said.Clear();
        return told;
    }

    protected override void OnCreated() => Say("created");
    protected override void OnEnabled() => Say("enabled");
    protected override void OnStarted() => Say("started");
    protected override void OnPhysicsStep() => Say("step");
    protected override void OnFrame() => Say("frame");
    protected override void OnLateFrame() => Say("late");
    protected override void OnDisabled() => Say("disabled");
    protected override void OnDestroyed() => Say("destroyed");
    protected override void OnAppQuit() => Say("quit");

    private void Say(string what)
    {
        Said.Add($"{Name} {what}");
        if (Do.TryGetValue(what, out Action? action))
        {
            action();
        }
    }
}
