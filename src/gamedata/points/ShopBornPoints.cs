namespace Tovan.Vantorra.Config;

/// <summary>For each shop the places where cars leave it.</summary>
public sealed class ShopBornPoints
{
    public MapPoint[][]? points;
}
