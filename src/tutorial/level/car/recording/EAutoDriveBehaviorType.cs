namespace Vantorra.Logic.Tutorial;

/// <summary>What a scripted driver does next.</summary>
public enum EAutoDriveBehaviorType
{
    SetPos = 0,
    WaitEvent = 1,
    WaitTime = 2,
    Steer = 3,
    Acceleration = 4,
}
