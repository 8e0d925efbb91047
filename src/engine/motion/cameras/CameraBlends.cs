namespace Tovan.Engine.Motion;

/// <summary>The blends of a scene that differ from the usual one; the first that fits counts.</summary>
public sealed class CameraBlends : DataAsset
{
    public List<CameraBlend> Blends { get; set; } = [];

    public float? Find(string from, string to)
    {
        foreach (CameraBlend blend in Blends)
        {
            if ((blend.From.Length == 0 || blend.From == from) && (blend.To.Length == 0 || blend.To == to))
            {
                return blend.Seconds;
            }
        }

        return null;
    }
}
