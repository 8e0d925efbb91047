namespace cfg;

/// <summary>The families of stunts.</summary>
public enum MultiplyScoreType
{
    Landing = 0,
    FrogJump = 1,
    Wreckage = 2,
    FallingStone = 3,
    OverSpeed = 4,
    ContinuousDrift = 5,
    AirDrum = 6,
    BrushPast = 7,
    Shuttle = 8,
    Graze = 9,
    PowerStart = 10,
    CleanDrive = 11,
    ReverseDrift = 12,
    CircleDrift = 13,
    InSituDrift = 14,
    DonutDrift = 15,
    Soar = 16,
    LongLeap = 17,
    LongDistanceGoal = 18,
    GoalHead = 19,
    GoalFoot = 20,
    ContinuousGoal = 21,
    GiantCircle = 22,
    LandingN2O = 23,
    LandingN2OCombo = 24,
    Rocket = 25,
    Drift = 26,
}
