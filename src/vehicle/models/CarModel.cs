using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Models;

/// <summary>A car made from its recipe. Metres; the origin lies on the ground between the axles.</summary>
public sealed class CarModel : EngineObject
{
    /// <summary>The body by pieces: Body, GlassFront, Bonnet, DoorLeft, BrakeLights… The finest level has all that can be lit, dented or lost; in coarser ones more and more is part of the Body.</summary>
    public required IReadOnlyList<IReadOnlyDictionary<string, Mesh>> Levels { get; init; }

    /// <summary>Front to rear, left before right.</summary>
    public required IReadOnlyList<CarWheel> Wheels { get; init; }

    /// <summary>Places for cameras, lights, smoke and hands.</summary>
    public required IReadOnlyDictionary<string, Vector3> Anchors { get; init; }

    /// <summary>The box around all but the wheels.</summary>
    public Bounds Bounds => Levels[0].Values.Select(static piece => piece.Bounds).Aggregate(static (a, b) => Bounds.Union(a, b));
}
