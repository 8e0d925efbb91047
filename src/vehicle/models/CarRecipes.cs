using System.Xml.Linq;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>Reads a car's recipe: colours, a hull, wheels, and any number of parts that are bolted on.</summary>
public static class CarRecipes
{
    private static readonly Dictionary<string, Func<CarPart>> s_parts = typeof(CarPart).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(CarPart)) && !type.IsAbstract)
        .ToDictionary<Type, string, Func<CarPart>>(static type => type.Name, static type => () => (CarPart)Activator.CreateInstance(type)!);

    public static CarModel Make(XElement recipe)
    {
        CarSketch fine = Draw(recipe, 0);
        return new CarModel
        {
            Levels = [fine.Pieces(), Draw(recipe, 1).Pieces(), Draw(recipe, 2).Pieces()],
            Wheels = fine.Wheels.Stand(),
            Anchors = fine.Anchors,
        };
    }

    private static CarSketch Draw(XElement recipe, int coarseness)
    {
        CarPart[] parts = [.. recipe.Elements().Select(static element => s_parts.TryGetValue(element.Name.LocalName, out Func<CarPart>? make)
            ? MeshRecipes.ReadInto(make(), element)
            : throw new FormatException($"there is no car part '{element.Name}'"))];
        CarSketch car = new(parts.OfType<Hull>().Single(), parts.OfType<Wheels>().Single(), coarseness);
        foreach (XAttribute colour in recipe.Attributes())
        {
            car.Colours[colour.Name.LocalName] = colour.Value;
        }

        // Wheels first: the hull is cut around them, and everything else is fixed to the hull.
        foreach (CarPart part in parts.OrderBy(static part => part switch { Wheels => 0, Hull => 1, _ => 2 }))
        {
            part.Build(car);
        }

        return car;
    }
}
