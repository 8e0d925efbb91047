namespace Tovan.Vantorra.Car;

/// <summary>How hard the camera takes a landing.</summary>
public enum KnockGroundGrade
{
    Nil = 0,
    NoKnock = 1,
    Ordinary = 2,
    Severe = 3,
    Stay = 4,
}
