using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Models;

/// <summary>What tells one car's body from another's. Metres; the origin lies on the ground between the wheels.</summary>
public sealed record CarShape
{
    public const float WheelRadius = 0.43f;

    /// <summary>Where the front wheels stand along z.</summary>
    public const float FrontAxle = 1.36f;

    public const float RearAxle = -1.30f;

    /// <summary>From the middle of the car to the middle of a wheel.</summary>
    public const float HalfTrack = 0.80f;

    public Colour Paint { get; init; } = Colour.Parse("#0A8791");

    public Colour Roof { get; init; } = Colour.Parse("#F3EBDD");

    public Colour Stripe { get; init; } = Colour.Parse("#FF7A1A");

    public float RoofHeight { get; init; } = 1.77f;

    /// <summary>Where the cabin begins and ends along z, at the belt line and at the roof.</summary>
    public float CabinFront { get; init; } = 0.80f;

    public float CabinRear { get; init; } = -1.98f;

    public float RoofFront { get; init; } = 0.24f;

    public float RoofRear { get; init; } = -1.90f;

    /// <summary>Side windows behind the driver's.</summary>
    public int RearPanes { get; init; } = 2;

    public bool HasRack { get; init; } = true;

    public bool HasBed { get; init; }

    public bool HasSnorkel { get; init; } = true;

    public bool HasSpareWheel { get; init; } = true;

    public bool HasSpoiler { get; init; }

    /// <summary>It stands on wheels that never turn; without them, whoever shows the body puts his own below it.</summary>
    public bool HasWheels { get; init; }

    /// <summary>The places of the wheels' middles: front left, front right, rear left, rear right.</summary>
    public static IReadOnlyList<Vector3> WheelPlaces { get; } =
    [
        new(-HalfTrack, WheelRadius, FrontAxle), new(HalfTrack, WheelRadius, FrontAxle),
        new(-HalfTrack, WheelRadius, RearAxle), new(HalfTrack, WheelRadius, RearAxle),
    ];
}
