namespace Tovan.Vantorra.LogicDefines;

/// <summary>One member of a room.</summary>
public sealed class PlayerInfoModelData
{
    public string Name = "";
    public bool IsReady;
    public int PlayerUid;
    public bool IsLeader;
    public int SeatId;
}
