using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A place beside a shop at which a car leaves it.</summary>
public sealed class ShopBornPoint : Component
{
    public ShopItem? ShopItem { get; set; }

    public int ShopIndex { get; set; }

    public int ShopBornIndex { get; set; }
}
