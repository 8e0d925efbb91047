namespace QaviFramework;

/// <summary>A plain object with an end that runs once.</summary>
public abstract class Disposer : IDisposer
{
    private bool m_disposed;

    public bool Disposed => m_disposed;

    public bool Dispose()
    {
        if (m_disposed)
        {
            return false;
        }

        m_disposed = true;
        OnDispose();
        return true;
    }

    protected abstract void OnDispose();
}
