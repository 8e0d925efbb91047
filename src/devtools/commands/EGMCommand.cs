namespace Tovan.Vantorra.GamePlay.Enums;

/// <summary>What developers may ask of a match, as its server numbers it.</summary>
public enum EGMCommand
{
    KillMyself = 1,
    KillMyTeam = 2,
    ChangeVehicle = 3,
    FastForwardToFinals = 4,
    AddAliveToVision = 5,
    UnKnownType6 = 6,
    UnKnownType7 = 7,
    TriggerAirdrop = 8,
    RefreshCircle = 9,
    KillTeammate = 10,
    AddGold = 11,
    ChangeLoadingTime = 12,
    SetAIId = 13,
    TriggerAI = 14,
    SetAITreeId = 15,
    ForbidAI = 16,
    GasMask = 17,
    ConsumeCarPack = 18,
    KillAiinPk = 19,
    LastOne = 20,
}
