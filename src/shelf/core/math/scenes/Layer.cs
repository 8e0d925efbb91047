namespace Tovan.Vantorra.Car;

/// <summary>A layer's number as a field of its own kind, so that an editor can offer the names.</summary>
public record struct Layer(int value)
{
    public static implicit operator int(Layer layer) => layer.value;
}
