using System.Numerics;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the owner of a room can do about a guest: a press on a head opens it there.</summary>
/// <param name="layer">Catches the presses beside it.</param>
/// <param name="place">Stands at the head.</param>
internal sealed class RoomMenu(RectTransform layer, RectTransform place)
{
    private int _choosePlayerUid;

    public void Open(Vector2 position, int uid)
    {
        if (uid != 0 && RoomRules.IsOwner && uid != RoomRules.OwnUid)
        {
            place.Position = new Vector3(position, place.Position.Z);
            Choose(uid);
        }
    }

    public void Close() => Choose(0);

    public void Kick()
    {
        if (_choosePlayerUid != 0)
        {
            RoomRules.Connection?.RequestKick(_choosePlayerUid, null);
        }

        Close();
    }

    private void Choose(int uid)
    {
        _choosePlayerUid = uid;
        layer.SetActive(uid != 0);
    }
}
