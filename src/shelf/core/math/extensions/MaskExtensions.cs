namespace Tovan.Vantorra.Car;

/// <summary>Tests of layer masks.</summary>
public static class MaskExtensions
{
    public static bool LayerInMask(this int mask, int layer) => (mask & 1 << layer) != 0;
}
