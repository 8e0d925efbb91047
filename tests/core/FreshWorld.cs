using Tovan.Engine;

namespace Tovan.Core.Tests;

/// <summary>Each test starts with an empty world, a closed core and a log that writes everything.</summary>
public abstract class FreshWorld : IDisposable
{
    protected FreshWorld() => Clean();

    public virtual void Dispose()
    {
        Clean();
        GC.SuppressFinalize(this);
    }

    private static void Clean()
    {
        Core.Log.SetLogLevel(ELogLevel.Debug);
        Single.Singleton<Core>.Inst.Close();
        FrameLoop.Reset();
    }
}
