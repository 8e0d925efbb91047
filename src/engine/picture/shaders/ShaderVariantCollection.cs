using Tovan.Engine.Drawing;
using Tovan.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>Names the shaders that are needed soon, to build them little by little: the first picture then comes without a halt.</summary>
public sealed class ShaderVariantCollection : DataAsset
{
    private int _next;

    public string[] Shaders { get; set; } = [];

    /// <summary>Those of things that may open before the camera's subject.</summary>
    public string[] Opening { get; set; } = [];

    public int VariantCount => Shaders.Length + Opening.Length;

    /// <summary>Builds the next ones for the present quality; true once all are done.</summary>
    public bool WarmUpProgressively(int count)
    {
        QualityLevel quality = Quality.Current;
        ShaderVariant variant = new(!quality.HasWideLight, quality.HasShadows && quality.ShadowSize > 0 ? quality.ShadowTaps : 0);
        for (int end = Math.Min(_next + count, VariantCount); _next < end; _next++)
        {
            if (Gl.IsReady)
            {
                bool opens = _next >= Shaders.Length;
                ShaderProgram.Get(opens ? Opening[_next - Shaders.Length] : Shaders[_next], variant with { Opens = opens });
            }
        }

        if (_next < VariantCount)
        {
            return false;
        }

        if (Gl.IsReady)
        {
            PatchInstancer.BuildAhead(variant);
            if (quality.HasRuts)
            {
                PressedPrints.BuildAhead(variant);
            }
        }

        return true;
    }
}
