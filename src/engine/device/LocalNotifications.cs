namespace Tovan.Engine;

/// <summary>Reminders that the system would show later. On a desktop they are only kept, so that game code finds what it has planned.</summary>
public static class LocalNotifications
{
    private static readonly List<(int Id, string Title, string Text, DateTime At)> s_planned = [];
    private static int s_lastId;

    public static IReadOnlyList<(int Id, string Title, string Text, DateTime At)> Planned => s_planned;

    /// <summary>Whether the player will ever see one. No desktop shows reminders of a program that is closed.</summary>
    public static bool AreShown { get; set; }

    /// <summary>True while the player has not answered yet.</summary>
    public static bool IsPermissionPending => false;

    /// <summary>Id, name and description under which the system lists the game's reminders.</summary>
    public static (string Id, string Name, string Description) Channel { get; private set; }

    public static void SetChannel(string id, string name, string description) => Channel = (id, name, description);

    public static int Schedule(string title, string text, DateTime at)
    {
        s_planned.Add((++s_lastId, title, text, at));
        return s_lastId;
    }

    public static void CancelAll() => s_planned.Clear();

    /// <summary>Takes away what is already shown.</summary>
    public static void ClearShown() => s_planned.RemoveAll(static n => n.At <= DateTime.Now);
}
