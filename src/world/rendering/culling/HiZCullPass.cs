using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Picture;

namespace Tovan.HizCulling;

/// <summary>Hides what the last known depth covers.</summary>
public sealed class HiZCullPass(int passEvent) : HiZPass(passEvent)
{
    private protected override void Execute(IHiZCullManager culling, Camera camera) => culling.ExecuteCull(camera);
}
