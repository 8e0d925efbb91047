namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A seat of a team, which one can take.</summary>
public sealed class RoomTeamPlayerHeadItem : RoomPlayerHeadItem
{
    private Action<int, int>? _onClick;

    /// <summary>Counted over all teams, from 1.</summary>
    public int SeatId { get; private set; }

    public void SetSeatId(int id) => SeatId = id;

    /// <param name="callback">Gets the seat and the uid.</param>
    public void SetClick(Action<int, int>? callback) => _onClick = callback;

    public override void OnClick() => _onClick?.Invoke(SeatId, PlayerUid);
}
