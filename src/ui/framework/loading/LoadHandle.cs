using Tovan.Engine;

namespace QaviFramework;

/// <summary>One asset of the interface, and how many use it.</summary>
public sealed class LoadHandle(string pkgName, string resName)
{
    public string PkgName => pkgName;

    public string ResName => resName;

    /// <summary>Names the load for its release; 0 needs none.</summary>
    public int Handle { get; private set; }

    public int RefCount { get; private set; }

    /// <summary>None until it is loaded.</summary>
    public EngineObject? Object { get; private set; }

    /// <summary>Somebody is loading it.</summary>
    public bool WaitAsync { get; private set; }

    public void ResetHandle(EngineObject? obj, int handle)
    {
        Object = obj;
        Handle = handle;
    }

    public void AddRefCount() => RefCount++;

    /// <summary>The last one gives the asset back.</summary>
    public void RemoveRefCount()
    {
        if (--RefCount <= 0)
        {
            Release();
        }
    }

    public void Release()
    {
        if (Handle != 0)
        {
            QaviLoadDI.ReleaseAction?.Invoke(Handle);
        }

        LoadHelper.PutLoad(PkgName, ResName);
    }

    public void SetWaitAsync(bool value) => WaitAsync = value;
}
