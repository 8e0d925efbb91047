using Tovan.Core;
using Tovan.Engine;

namespace Tovan.Tests;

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
        Kernel.Log.SetLogLevel(ELogLevel.Debug);
        Kernel.Inst.Close();
        FrameLoop.Reset();
    }
}
