namespace cfg;

/// <summary>What drives a car.</summary>
public enum VehiclePowerType
{
    Oil = 0,
    Electric = 1,
}
