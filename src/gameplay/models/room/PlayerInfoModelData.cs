namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A member of the waiting room.</summary>
public partial class PlayerInfoModelData
{
    public int RoomSeatId => Id;
}
