namespace QaviFramework;

/// <summary>A service that <see cref="MgrCenter"/> registers once and then drives.</summary>
public interface IManager : ISingleton
{
    bool InitedSucceed { get; }

    /// <summary>While off, the centre passes it over.</summary>
    bool Enabled { get; }
}
