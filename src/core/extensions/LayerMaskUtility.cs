using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Tests layers against a mask with one bit for each.</summary>
public static class LayerMaskUtility
{
    public static bool IsInLayerMask(int layer, int layerMask) => ((layerMask >> layer) & 1) != 0;

    public static bool IsInLayerMask(SceneObject gameObj, int layerMask) => IsInLayerMask(gameObj.Layer, layerMask);
}
