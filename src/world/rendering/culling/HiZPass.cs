using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Picture;

namespace Tovan.HizCulling;

/// <summary>A step of the main camera's picture that belongs to the culling.</summary>
public abstract class HiZPass(int passEvent)
{
    /// <summary>Where in the picture it comes: 250 before anything solid is drawn, 550 after all of it.</summary>
    public int PassEvent => passEvent;

    public void Execute(Camera camera)
    {
        if (Kernel.Inst.GetModule<IHiZCullManager>() is { IsReady: true, IsEnabled: true } culling)
        {
            Execute(culling, camera);
        }
    }

    private protected abstract void Execute(IHiZCullManager culling, Camera camera);
}
