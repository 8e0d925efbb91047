using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Picture;

namespace Tovan.HizCulling;

/// <summary>Takes the depth of the picture that has just been drawn.</summary>
public sealed class HiZDepthGeneratePass(int passEvent) : HiZPass(passEvent)
{
    private protected override void Execute(IHiZCullManager culling, Camera camera) => culling.ExecuteDepthGenerate(camera);
}
