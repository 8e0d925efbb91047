namespace cfg;

/// <summary>The areas of a car that parts are made for.</summary>
public enum ModMajorType
{
    ActiveSkill = 0,
    Engine = 1,
    Transmission = 2,
    Steering = 3,
    Suspension = 4,
    Wheel = 5,
}
