namespace Tovan.Vantorra.Car;

/// <summary>What a thing sounds like when a car hits it.</summary>
public enum AudioTag
{
    None,
    Door,
    Tree,
    Grass,
    Railing,
    PlasticCantBroken,
    Car,
    Metal,
    TreeCantBroken,
    Rubber,
    Stone,
    StoneCantBroken,
    Bowling,
    Football,
}
