using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using static Tovan.Vantorra.GamePlay.UIUtils;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>The team mates of whom the player drives or watches, with their numbers.</summary>
public sealed class TeammatePlayersControler : MinimapControler
{
    private readonly Dictionary<int, TeammatePlayerMinimapItemManager> _teamPlayers = [];
    private readonly Dictionary<int, TeammatePlayerBigmapItemManager> _teamPlayersBigmap = [];

    public override void OnEnable()
    {
        Registry.ListenWhileEnabled(EventName.RemoveOtherPlayer, RemoveOtherPlayer);
        Registry.ListenWhileEnabled(GameplayEvent.CreateMinimapCamera, OnCreateMinimapCamera);
        Registry.ListenWhileEnabled(GameplayEvent.UpdatePlayerPosition, OnUpdatePlayerPosition);
        Registry.ListenWhileEnabled(GameplayEvent.ON_WATCH_PLAYER_CHANGED, (_, watched) => ShowMatesOf(watched?.PlayerData));
        Registry.ListenWhileEnabled(GameplayEvent.ON_SELF_REBORN_EXIT_WATCH_MODE, _ => ShowMatesOf(DataUtils.MyData));
    }

    public override void AddMinimapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
        // The old car has taken its icon with it.
        if (minimapItem is not TeammatePlayerMinimapItemManager icon || _teamPlayers.GetValueOrDefault(uid) is { IsDestroyed: false })
        {
            return;
        }

        _teamPlayers[uid] = icon;
        icon.SetCamera(MinimapCamera);
        int seat = DataUtils.GetPlayer(uid)?.Index ?? 0;
        MinimapItem number = icon.Transform.Find("TeammatePlayerNumMinimapItem")!.GetComponent<MinimapItem>()!;
        MinimapItem arrow = icon.Transform.Find("TeammatePlayerArrowMinimapItem")!.GetComponent<MinimapItem>()!;
        number.Sprite = number.HighlightSprite = GetTeamIndexIcon(seat, TeamIndexSpriteType.Num);
        arrow.Sprite = GetTeamIndexIcon(seat, TeamIndexSpriteType.Arrow);
        arrow.HighlightSprite = GetTeamIndexIcon(seat, TeamIndexSpriteType.TeammateFar);
        AddMinimapEvent(number, arrow).Forget();
    }

    public override void AddBigmapItem(Component minimapItem, EMinimapItemSubType subType, int uid, float speed)
    {
        if (minimapItem is not TeammatePlayerBigmapItemManager icon || _teamPlayersBigmap.GetValueOrDefault(uid) is { IsDestroyed: false })
        {
            return;
        }

        _teamPlayersBigmap[uid] = icon;
        int seat = DataUtils.GetPlayer(uid)?.Index ?? 0;
        icon.Transform.Find("TeammatePlayerNumBigmapItem")!.GetComponent<MinimapItem>()!.Sprite = GetTeamIndexIcon(seat, TeamIndexSpriteType.Num);
        icon.Transform.Find("TeammatePlayerArrowBigmapItem")!.GetComponent<MinimapItem>()!.Sprite = GetTeamIndexIcon(seat, TeamIndexSpriteType.Arrow);
    }

    public void RemoveOtherPlayer(int id)
    {
        if (_teamPlayers.Remove(id, out TeammatePlayerMinimapItemManager? icon))
        {
            Kernel.Log.Info("remove teammate:" + id);
            Switch(icon, false);
        }

        if (_teamPlayersBigmap.Remove(id, out TeammatePlayerBigmapItemManager? big))
        {
            Switch(big, false);
        }
    }

    /// <summary>The display keeps him in view at the edge, once it is there.</summary>
    private async GameTask AddMinimapEvent(MinimapItem number, MinimapItem arrow)
    {
        await GameTask.Until(static () => Kernel.Inst.UI?.ActiveSelf(MatchScreens.GameHUDTeamPanel) == true, Registry.DestroyToken);
        foreach (MinimapItem item in (ReadOnlySpan<MinimapItem>)[number, arrow])
        {
            if (item)
            {
                Kernel.Event.Invoke(GameplayEvent.UI_AddMInimapItemToBeHighlightedNonePlayer, item);
            }
        }
    }

    private void OnCreateMinimapCamera(MinimapCamera camera)
    {
        foreach (TeammatePlayerMinimapItemManager icon in _teamPlayers.Values)
        {
            if (icon)
            {
                icon.SetCamera(camera);
            }
        }
    }

    private void OnUpdatePlayerPosition(int id, RemotePosition pos)
    {
        if (_teamPlayers.TryGetValue(id, out TeammatePlayerMinimapItemManager? icon))
        {
            float alpha = pos.Velocity.ToVector3().LengthSquared() < SelfPlayerControler.SlowSpeedSquared ? 0.5f : 1;
            foreach (MinimapItem item in icon.MinimapItems)
            {
                item.Colour = item.Colour with { A = alpha };
            }
        }
    }

    /// <summary>Those of the team that is watched now have marks, all others none; the one who is watched wears the player's own.</summary>
    private void ShowMatesOf(PlayerModelData? watched)
    {
        if (!DataUtils.GameMode.IsTeam() || watched is null || CarManager.Instance is not { } cars)
        {
            return;
        }

        foreach (PlayerView view in cars.allPlayers.Values)
        {
            bool isMate = view.Team() == watched.Team && view.Uid() != watched.Uid && !view.Data().IsSelf;
            if (isMate && _teamPlayers.GetValueOrDefault(view.Uid()) is not { IsDestroyed: false } && view.Car() is { } car)
            {
                MinimapUtils.LoadTeammateIcons(car.LogicTransform, view.Uid());
            }

            Switch(_teamPlayers.GetValueOrDefault(view.Uid()), isMate);
            Switch(_teamPlayersBigmap.GetValueOrDefault(view.Uid()), isMate);
        }
    }
}
