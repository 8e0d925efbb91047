using System.Xml.Linq;
using Tovan.Engine;
using Tovan.Engine.Maths;
using static Tovan.Engine.Picture.MeshRecipes;

[assembly: EnginePart<Tovan.Vantorra.Car.Models.CarModelsPart>]

namespace Tovan.Vantorra.Car.Models;

/// <summary>Makes the recipes of cars known.</summary>
internal sealed class CarModelsPart : IEnginePart
{
    public static void Install()
    {
        AssetTypes.Register(static file => CarRecipes.Make(XElement.Parse(file.ReadText())), extensions: ".car");
        Register("Car", static e => CarBodies.Build(ReadInto(new CarShape(), e)));
        Register("Wheel", static e => CarWheels.Build(Value(e, "rim", Colour.Parse("#C9C0B2"))));
    }
}
