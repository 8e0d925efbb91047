namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>So many of one thing.</summary>
public sealed class CommonItemData
{
    /// <summary>Row of the item table; 0 is the coin.</summary>
    public int ID { get; set; }

    public int Num { get; set; }
}
