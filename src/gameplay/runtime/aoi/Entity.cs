using System.Globalization;

namespace Tovan.Vantorra.GamePlay.Common.AOI;

/// <summary>Somebody or something on the map's plane.</summary>
public sealed class Entity(int id)
{
    public int ID { get; } = id;

    /// <summary>Its place in the list of its zone, which is sorted along x.</summary>
    public Node X { get; internal set; } = null!;

    public float Z { get; internal set; }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X.Value:F1},{Z:F1})");
}
