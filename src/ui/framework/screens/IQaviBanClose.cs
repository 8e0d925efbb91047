namespace QaviFramework;

/// <summary>A panel that decides itself when it may be closed, although its options forbid it.</summary>
public interface IQaviBanClose
{
    /// <summary>True: it may close now.</summary>
    bool DoBanClose();
}
