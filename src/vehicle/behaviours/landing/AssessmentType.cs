namespace Tovan.Vantorra.Car;

/// <summary>What the player did well.</summary>
public enum AssessmentType
{
    Landing = 0,
    Wreckage = 1,
}
