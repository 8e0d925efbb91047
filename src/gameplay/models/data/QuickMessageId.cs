namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>What one can say to one's team with one press.</summary>
public enum QuickMessageId
{
    CarPack = 0,
    Assemble = 1,
    SpotEnemy = 2,
    AttackEnemy = 3,
    JoinMyPK = 4,
    LeaveMyPK = 5,
    Retreat = 6,
    Thanks = 7,
    Received = 8,
    ResurrectMe = 100,
}
