using System.Numerics;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Another player in free roam on the big map, with his name and whether he is marked.</summary>
public sealed class FreeRoamPlayerBigmapItemManager() : FreeRoamPlayerItemManager("Bigmap")
{
    private const int LongestName = 12;

    private MinimapText? _Name;

    public override void BeMarked()
    {
        base.BeMarked();
        SetPlayerName();
    }

    public override void UnMarked()
    {
        base.UnMarked();
        SetPlayerName();
    }

    public void SetPlayerName()
    {
        if (_Name is null)
        {
            return;
        }

        bool isWanted = _isMarked || (IsParty ? MinimapLocalSaveCtrl.IsShowTeamName() : IsFriend ? MinimapLocalSaveCtrl.IsShowFriendName() : MinimapLocalSaveCtrl.IsShowOtherName());
        string name = isWanted && IsFreeRoam && DataUtils.MyData is not null && DataUtils.GetPlayer(GetUid()) is { } player ? player.Nickname : "";
        _Name.Text = name.Length > LongestName ? name[..LongestName] + "..." : name;
        _Name.SceneObject.SetActive(name.Length > 0);
    }

    protected override void InitChild()
    {
        base.InitChild();
        _Name = Transform.Find("Name")?.GetComponent<MinimapText>();
    }

    protected override void AddPlayerItem()
    {
        base.AddPlayerItem();
        SetOrderLayer(IsParty ? 2 : IsFriend ? 1 : 0);
        SetPlayerName();
    }

    /// <summary>The car turns below it; icon and name stay upright.</summary>
    protected override void OnLateFrame() => Transform.Rotation = Quaternion.Identity;

    private void SetOrderLayer(int add)
    {
        foreach ((MapMark? mark, int above) in (ReadOnlySpan<(MapMark?, int)>)[(MarkDisc, 0), (PartyDisc, 1), (Current, 2), (_Name, 3), (_PK, 4)])
        {
            if (mark is not null)
            {
                mark.Order = add + above;
            }
        }
    }
}
