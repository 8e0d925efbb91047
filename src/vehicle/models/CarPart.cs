namespace Tovan.Vantorra.Car.Models;

/// <summary>An element of a car's recipe. Its attributes are the part's properties.</summary>
public abstract class CarPart
{
    /// <summary>Parts of one name are one mesh, which can be dented, lit or lost.</summary>
    public string Piece { get; set; } = "Body";

    /// <summary>The name of one of the car's colours, or #RRGGBB.</summary>
    public string Paint { get; set; } = "dark";

    public abstract void Build(CarSketch car);
}
