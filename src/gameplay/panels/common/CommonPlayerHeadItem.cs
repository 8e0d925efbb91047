using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamingPeripheralSystem;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The face of a player of the match.</summary>
public sealed class CommonPlayerHeadItem : UIItem
{
    /// <summary>In the name of a picture that a player has sent himself.</summary>
    private const string OwnPicture = "x_";

    private Image? _playerIcon;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _playerIcon = transform.Find("HeadIcon")?.GetComponent<Image>();
    }

    public void UpdateHeadIcon(int uid)
    {
        if (_playerIcon is not null)
        {
            _playerIcon.Sprite = FaceOf(uid);
        }
    }

    /// <summary>None while nothing is known of him.</summary>
    internal static Sprite? FaceOf(int uid) => FaceOf(uid, (uid == Kernel.Inst.Account?.Uid ? DataUtils.MyData : DataUtils.GetPlayer(uid))?.HeadIcon);

    /// <param name="face">The number of a picture that comes with the game, or a sign for the player's own.</param>
    internal static Sprite? FaceOf(int uid, string? face)
    {
        if (Kernel.Inst.GetModule<IGamingPeripheralSystem>() is not { } lobby)
        {
            return null;
        }

        return face?.Contains(OwnPicture, StringComparison.Ordinal) == true
            ? lobby.GetCachedAvatar(uid)
            : lobby.GetConfigAvatar(int.TryParse(face, NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : 1);
    }
}
