using System.Numerics;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Another player in free roam, on either map: friends and the own party have their faces, everybody else a plain mark.</summary>
/// <param name="map">The part of the children's names that tells the maps apart.</param>
public abstract class FreeRoamPlayerItemManager(string map) : OtherPlayerMapItemBase
{
    /// <summary>Pictures that players have sent themselves are larger, and lie elsewhere in the frame of the party.</summary>
    private static readonly Vector3 s_ownPictureOffset = new(-62, 0, -60);

    protected MinimapItem? _PK { get; private set; }

    protected bool IsParty { get; private set; }

    protected bool IsFriend { get; private set; }

    protected bool IsFreeRoam => DataUtils.GameMode == GameMode.FreeRoam;

    /// <summary>The coloured disc behind the face of somebody of the own party.</summary>
    protected MinimapItem? PartyDisc => ItemAt(Party + "Bg");

    /// <summary>Lies below the player who is marked.</summary>
    protected MinimapItem? MarkDisc => ItemAt("Marked");

    private string Party => $"TeamPlayer{map}Item";

    private string Friend => $"FriendPlayer{map}Item";

    private string Other => $"OtherPlayer{map}Item";

    public override void Init()
    {
        InitChild();
        ShowMark();
        foreach (string look in (ReadOnlySpan<string>)[Party, Party + "Bg", Friend, Other])
        {
            HideMiniMapItem(look, false);
        }
    }

    public override void OnActive() => AddPlayerItem();

    public override void BeMarked()
    {
        base.BeMarked();
        ShowMark();
    }

    public override void UnMarked()
    {
        base.UnMarked();
        ShowMark();
    }

    protected override void Show(EOtherPlayerMinimapItemState state)
    {
        ItemState = state;
        bool isRacing = state == EOtherPlayerMinimapItemState.PkingWithSelf;
        _PK?.SceneObject.SetActive(isRacing);
        Current?.SceneObject.SetActive(!isRacing);
    }

    protected virtual void InitChild() => _PK = ItemAt("OtherPlayerBigmapItemPking");

    protected virtual void AddPlayerItem()
    {
        IsParty = MinimapUtils.IsTeam(GetUid());
        IsFriend = !IsParty && MinimapUtils.IsFriend(GetUid());
        ShowMiniMapChildItem(IsParty ? Party : IsFriend ? Friend : Other);
        if (IsParty || IsFriend)
        {
            SetPlayerHead(IsParty);
        }
    }

    private void ShowMark() => MarkDisc?.SceneObject.SetActive(_isMarked);

    protected void ShowMiniMapChildItem(string childName)
    {
        Current = ItemAt(childName);
        if (Current is not null)
        {
            _items[EOtherPlayerMinimapItemState.Normal] = Current;
        }

        HideMiniMapItem(Party, childName == Party);
        HideMiniMapItem(Party + "Bg", childName == Party);
        HideMiniMapItem(Friend, childName == Friend);
        HideMiniMapItem(Other, childName == Other);
    }

    protected void HideMiniMapItem(string childName, bool active) => Transform.Find(childName)?.SceneObject.SetActive(active);

    protected void SetPlayerHead(bool isTeam)
    {
        if (Current is null)
        {
            return;
        }

        if (!IsFreeRoam || DataUtils.GetPlayer(GetUid()) is not { } player)
        {
            Current.SceneObject.SetActive(false);
            return;
        }

        Current.Sprite = Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.GetCachedAvatar(GetUid());
        Current.IsRound = true;
        Current.Offset = isTeam && player.HeadIcon?.Contains("x_", StringComparison.Ordinal) == true ? s_ownPictureOffset : default;
    }
}
