using System.Globalization;
using System.Numerics;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A seat of a room. Its data is the uid of whoever sits there; 0 for nobody.</summary>
public class RoomPlayerHeadItem : UIItem
{
    private static readonly Colour s_ownName = Colour.Parse("#FFEB67");

    private SeatParts _parts = null!;
    private Action<Vector2, int>? _onClick;

    protected int PlayerUid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new SeatParts(transform);
        _parts.Button.Clicked.Add(OnClick);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        PlayerUid = data as int? ?? 0;
        _parts.Name.SetActive(PlayerUid != 0);
        _parts.HeadIcon.SetActive(PlayerUid != 0);
        _parts.Leader.SetActive(PlayerUid != 0 && RoomRules.Play?.IsLeader(PlayerUid) == true);
        _parts.Name.Value = RoomRules.Play?.GetPlayerInfo(PlayerUid)?.Name is { Length: > 0 } name ? name : PlayerUid.ToString(CultureInfo.InvariantCulture);
        Absence absence = RoomRules.Play?.GetAbsence(PlayerUid) ?? Absence.None;
        _parts.Away.SetActive(PlayerUid != 0 && absence != Absence.None);
        _parts.Where.Value = TeammateItem.Describe(absence);
        _parts.Name.Colour = PlayerUid == RoomRules.OwnUid ? s_ownName : Colour.White;
    }

    /// <param name="callback">Gets the place of the head in the world of screens, and the uid.</param>
    public void SetClick(Action<Vector2, int>? callback) => _onClick = callback;

    public virtual void OnClick() => _onClick?.Invoke(new Vector2(_parts.HeadIcon.Transform.Position.X, _parts.HeadIcon.Transform.Position.Y), PlayerUid);
}
