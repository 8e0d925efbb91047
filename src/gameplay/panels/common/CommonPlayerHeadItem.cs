using System.Globalization;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The faces of the players of the match.</summary>
public static class CommonPlayerHeadItem
{
    /// <summary>In the name of a picture that a player has sent himself.</summary>
    private const string OwnPicture = "x_";

    /// <summary>None while nothing is known of him.</summary>
    public static Sprite? FaceOf(int uid) => FaceOf(uid, (uid == Kernel.Inst.Account?.Uid ? DataUtils.MyData : DataUtils.GetPlayer(uid))?.HeadIcon);

    /// <param name="face">The number of a picture that comes with the game, or a sign for the player's own.</param>
    public static Sprite? FaceOf(int uid, string? face)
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
