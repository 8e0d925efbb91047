namespace QaviFramework;

/// <summary>A panel that wants to know what goes on above it.</summary>
public interface IQaviBack
{
    /// <summary><paramref name="info"/> opened over it.</summary>
    void DoBackClose(PanelInfo info);

    /// <summary><paramref name="info"/> closed, and this is now the nearest panel.</summary>
    void DoBackAdd(PanelInfo info);

    /// <summary>It is being closed because <paramref name="info"/> goes home.</summary>
    void DoBackHome(PanelInfo info);
}
