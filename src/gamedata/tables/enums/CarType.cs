namespace cfg;

/// <summary>The classes of cars; All stands for no choice among them.</summary>
public enum CarType
{
    All = 0,
    Racing = 1,
    Balance = 2,
    OffRoad = 3,
}
