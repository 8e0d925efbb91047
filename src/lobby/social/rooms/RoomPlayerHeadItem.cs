using System.Globalization;
using System.Numerics;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A seat of a room. Its data is the uid of whoever sits there; 0 for nobody.</summary>
public class RoomPlayerHeadItem : UIItem
{
    private static readonly Colour s_ownName = Colour.Parse("#FFEB67");

    private TovanText nameTxt = null!;
    private Transform leaderTsf = null!;
    private Transform headIcon = null!;
    private Action<Vector2, int>? _onClick;

    protected int PlayerUid { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        nameTxt = transform.GetComponentFromChild<TovanText>("Name")!;
        leaderTsf = transform.Find("Leader")!;
        headIcon = transform.Find("HeadIcon")!;
        transform.GetComponent<TovanButton>()!.Clicked.Add(OnClick);
    }

    public override void UpdateData(object? data)
    {
        base.UpdateData(data);
        PlayerUid = data as int? ?? 0;
        nameTxt.SetActive(PlayerUid != 0);
        headIcon.SetActive(PlayerUid != 0);
        leaderTsf.SetActive(PlayerUid != 0 && RoomRules.Play?.IsLeader(PlayerUid) == true);
        nameTxt.Value = PlayerUid.ToString(CultureInfo.InvariantCulture);
        nameTxt.Colour = PlayerUid == RoomRules.OwnUid ? s_ownName : Colour.White;
    }

    /// <param name="callback">Gets the place of the head in the world of screens, and the uid.</param>
    public void SetClick(Action<Vector2, int>? callback) => _onClick = callback;

    public virtual void OnClick() => _onClick?.Invoke(new Vector2(headIcon.Position.X, headIcon.Position.Y), PlayerUid);
}
