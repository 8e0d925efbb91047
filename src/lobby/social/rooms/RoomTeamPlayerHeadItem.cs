namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A seat of a team, which one can take.</summary>
public sealed class RoomTeamPlayerHeadItem : RoomPlayerHeadItem
{
    private Action<int>? _onSeatClick;

    /// <summary>Counted over all teams, from 1.</summary>
    public int SeatId { get; private set; }

    public void SetSeatId(int id) => SeatId = id;

    /// <param name="callback">Gets the number of the seat, if it is free.</param>
    public void SetSeatClick(Action<int>? callback) => _onSeatClick = callback;

    public override void OnClick()
    {
        if (PlayerUid == 0)
        {
            _onSeatClick?.Invoke(SeatId);
        }
        else
        {
            base.OnClick();
        }
    }
}
