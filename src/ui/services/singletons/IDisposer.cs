namespace QaviFramework;

/// <summary>Something that can be disposed once.</summary>
public interface IDisposer
{
    bool Disposed { get; }

    /// <summary>True for the call that disposed it.</summary>
    bool Dispose();
}
