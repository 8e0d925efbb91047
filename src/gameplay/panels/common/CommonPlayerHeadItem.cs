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
        if (_playerIcon is null || Core.Core.Inst.GetModule<IGamingPeripheralSystem>() is not { } lobby)
        {
            return;
        }

        string? face = (uid == Core.Core.Inst.Account?.Uid ? DataUtils.MyData : DataUtils.GetPlayer(uid))?.HeadIcon;
        _playerIcon.Sprite = face?.Contains(OwnPicture, StringComparison.Ordinal) == true
            ? lobby.GetCachedAvatar(uid)
            : lobby.GetConfigAvatar(int.TryParse(face, NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : 1);
    }
}
