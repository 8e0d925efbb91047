using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Network.Tests;

/// <summary>Each test starts with an empty world, a closed core and the settings of this build.</summary>
public abstract class FreshNetwork : IDisposable
{
    protected FreshNetwork()
    {
        Kernel.Log.SetLogLevel(ELogLevel.Debug);
        Clean();
        ConfigManager.Inst.Init();
    }

    public virtual void Dispose()
    {
        Clean();
        GC.SuppressFinalize(this);
    }

    private static void Clean()
    {
        Kernel.Inst.Close();
        FrameLoop.Reset();
    }
}
