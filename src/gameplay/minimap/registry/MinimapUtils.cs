/*
 * Builds the map items of other players from templates, one for the small map and one for the big
 * map, and registers both with the current MinimapItemMgr under a type and the player's uid.
 * LoadOtherMinimap picks the loader by game mode; the loaders choose by team which icons, marks
 * and lines a player gets. Make does the instantiating for them. The work is done synchronously,
 * so the returned tasks are already completed, and without a current MinimapItemMgr no item is
 * made.
 */
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.LogicDefines.Interfaces;
using static Tovan.Vantorra.GamePlay.UIUtils;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>Makes the marks of players, in the way that the mode asks for.</summary>
public static class MinimapUtils
{
    private const string Templates = "Assets/Vantorra/BundleResources/MinimapItem/";

    /// <summary>Team mates from the hall.</summary>
    public static bool IsTeam(int uid) =>
        Kernel.LocalSave.GetString(LocalSaveConst.TeamInfoKey) is { Length: > 0 } party && party.Split('_').Contains(uid.ToString());

    /// <summary>
    /// False as well when the module is absent, as null == true is false.
    /// </summary>
    public static bool IsFriend(int uid) => Kernel.Inst.GetModule<IGamingPeripheralSystem>()?.IsFriend(uid) == true;

    /// <param name="parent">The car that wears the icons.</param>
    public static GameTask LoadOtherMinimap(Transform parent, PlayerView playerView) => DataUtils.GameMode switch
    {
        GameMode.FreeRoam => LoadFreeRoamMinimap(parent, playerView),
        var mode when mode.IsTeam() => LoadTeamModeOtherMinimap(parent, playerView),
        _ => LoadSoloModeOtherMinimap(parent, playerView),
    };

    public static GameTask LoadSoloModeOtherMinimap(Transform parent, PlayerView playerView)
    {
        // Both kinds use the same components and are registered as EnemyPlayer; only the template
        // differs.
        LoadEnemyIcons(parent, playerView, IsOwnTeam(playerView) ? "OtherPlayer" : "EnemyPlayer");
        return GameTask.Completed;
    }

    public static GameTask LoadTeamModeOtherMinimap(Transform parent, PlayerView playerView)
    {
        int uid = playerView.Uid();
        // An opponent gets only the race line and the icons. The destination marks and the race
        // goal below are for teammates.
        if (!IsOwnTeam(playerView))
        {
            AddLines(parent, uid, EMinimapItemType.EnemyPkCircle, "EnemyPkCircle");
            LoadEnemyIcons(parent, playerView, "EnemyPlayer");
            return GameTask.Completed;
        }

        LoadTeammateIcons(parent, uid);
        // The seat picks the sprites, so the marks on the map follow the teammate's place in the
        // team.
        int seat = playerView.Data().Index;
        AddMarks(uid, "TeammateDestinationMark", EMinimapItemSubType.TeammateMarkPointCustomDes, GetTeamIndexIcon(seat, TeamIndexSpriteType.Dest));
        AddMarks(uid, "TeammateShopDest", EMinimapItemSubType.TeammateMarkPointShop, GetTeamIndexIcon(seat, TeamIndexSpriteType.Shop));
        AddMarks(uid, "TeammateAirdropDest", EMinimapItemSubType.TeammateMarkPointAirdrop, GetTeamIndexIcon(seat, TeamIndexSpriteType.Airdrop));
        AddRaceGoal(uid, GetTeamIndexIcon(seat, TeamIndexSpriteType.PkEnd));
        AddLines(parent, uid, EMinimapItemType.TeammatePkCircle, "TeammatePlayerPkLine");
        if (Team.PlayManager.Ins is { } team)
        {
            // Raised last, when the marks above are already registered. The spread hands over a
            // copy of the keys, not the live collection.
            Kernel.Event.Invoke(EventName.TeammateFlagUpdate, [.. team.data.TeammateSightDatas.Keys]);
        }

        return GameTask.Completed;
    }

    public static GameTask LoadFreeRoamMinimap(Transform parent, PlayerView playerView)
    {
        // Checked from left to right: without a manager nothing is instantiated, and nothing is
        // registered unless both items were made.
        if (MinimapItemMgr.Current is { } maps && Make<FreeRoamPlayerMinimapItemManager>("FreeRoamPlayerMinimapItemManager", parent) is { } small
            && Make<FreeRoamPlayerBigmapItemManager>("FreeRoamPlayerBigmapItemManager", parent) is { } big)
        {
            // Linked before either item is registered or announced, so whoever receives the small
            // one finds its big partner in place.
            small.LinkBigMapItem(big);
            maps.AddMinimapItem(EMinimapItemType.FreeRoamPlayer, small, playerView.Uid());
            maps.AddBigmapItem(EMinimapItemType.FreeRoamPlayer, big, playerView.Uid());
            Kernel.Event.Invoke(GameplayEvent.UI_AddMinimapItemToBeHighlighted, small);
        }

        return GameTask.Completed;
    }

    public static void LoadTeammateIcons(Transform parent, int uid)
    {
        if (MinimapItemMgr.Current is { } maps && Make<TeammatePlayerMinimapItemManager>("TeammatePlayerMinimapItemManager", parent) is { } small
            && Make<TeammatePlayerBigmapItemManager>("TeammatePlayerBigmapItemManager", parent) is { } big)
        {
            small.LinkBigMapItem(big);
            maps.AddMinimapItem(EMinimapItemType.TeammatePlayer, small, uid);
            maps.AddBigmapItem(EMinimapItemType.TeammatePlayer, big, uid);
            Kernel.Event.Invoke(GameplayEvent.UI_AddMinimapItemToBeHighlighted, small);
        }
    }

    /// <summary>One of the maps' templates, at its parent's place; none when it is not one of that kind.</summary>
    internal static T? Make<T>(string template, Transform? parent) where T : Component
    {
        // Callers pass the bare name: "TeammateShopDestBigmapItem" becomes
        // Assets/Vantorra/BundleResources/MinimapItem/TeammateShopDestBigmapItem.prefab. Renaming
        // a template therefore means changing the strings here too.
        if (Kernel.Inst.Assets?.InstantiateSync(Templates + template + ".prefab", parent) is not { } made)
        {
            return null;
        }

        made.Name = template;
        // Drops the template's own offset, so that an item made under a car sits right on it.
        made.Transform.LocalIdentity();
        return made.GetComponent<T>();
    }

    /// <summary>
    /// Without data for the current player nobody counts as own team, and others are then shown as
    /// enemies.
    /// </summary>
    private static bool IsOwnTeam(PlayerView player) => DataUtils.CurPlayerData is { } self && self.Team == player.Team();

    private static void LoadEnemyIcons(Transform parent, PlayerView player, string kind)
    {
        // The kind is the front part of both template names: "OtherPlayer" gives
        // "OtherPlayerMinimapItemManager" and "OtherPlayerBigmapItemManager".
        if (MinimapItemMgr.Current is not { } maps || Make<EnemyPlayerMinimapItemManager>(kind + "MinimapItemManager", parent) is not { } small
            || Make<EnemyPlayerBigmapItemManager>(kind + "BigmapItemManager", parent) is not { } big)
        {
            return;
        }

        // The speed at the moment of loading, as the length of the velocity: (3, 0, 4) gives 5. It
        // is read once, so both maps start from the same value.
        float speed = player.Data().Position.Velocity.ToVector3().Length();
        small.LinkBigMapItem(big);
        maps.AddMinimapItem(EMinimapItemType.EnemyPlayer, small, player.Uid(), speed);
        maps.AddBigmapItem(EMinimapItemType.EnemyPlayer, big, player.Uid(), speed);
        Kernel.Event.Invoke(GameplayEvent.UI_AddMinimapItemToBeHighlighted, small);
    }

    private static void AddMarks(int uid, string kind, EMinimapItemSubType subType, Sprite? sprite)
    {
        // No parent, unlike the icons: a mark stands for a place and must not move along with the
        // car.
        if (MinimapItemMgr.Current is { } maps && Make<MinimapItem>(kind + "BigmapItem", null) is { } big && Make<MinimapItem>(kind + "MinimapItem", null) is { } small)
        {
            big.Sprite = small.Sprite = sprite;
            // Hidden before being registered, so an unset mark doesn't show up at its starting
            // place.
            big.SceneObject.SetActive(false);
            small.SceneObject.SetActive(false);
            // The kinds of mark share one type and one uid; the subtype keeps them apart.
            maps.AddBigmapItem(EMinimapItemType.TeammateMarkPoint, subType, big, uid);
            maps.AddMinimapItem(EMinimapItemType.TeammateMarkPoint, subType, small, uid);
            Kernel.Event.Invoke(GameplayEvent.UI_AddMInimapItemToBeHighlightedNonePlayer, small);
        }
    }

    private static void AddRaceGoal(int uid, Sprite? sprite)
    {
        if (MinimapItemMgr.Current is { } maps && Make<TeammatePkEndPointMapItemGroup>("TeammatePkEndMinimapItemGroup", null) is { } small
            && Make<TeammatePkEndPointMapItemGroup>("TeammatePkEndBigmapItemGroup", null) is { } big)
        {
            small.SetPkEndSprite(sprite);
            big.SetPkEndSprite(sprite);
            small.SceneObject.SetActive(false);
            big.SceneObject.SetActive(false);
            maps.AddMinimapItem(EMinimapItemType.TeammatePkEndPoint, small, uid);
            maps.AddBigmapItem(EMinimapItemType.TeammatePkEndPoint, big, uid);
            // Announces the end point inside the group, not the group itself.
            Kernel.Event.Invoke(GameplayEvent.UI_AddMInimapItemToBeHighlightedNonePlayer, small.PkEndPoint);
        }
    }

    private static void AddLines(Transform parent, int uid, EMinimapItemType type, string kind)
    {
        // Parented to the player's car, other than the marks, and hidden at first. Lines are not
        // announced for highlighting.
        if (MinimapItemMgr.Current is { } maps && Make<MinimapLine>(kind + "BigmapItem", parent) is { } big && Make<MinimapLine>(kind + "MinimapItem", parent) is { } small)
        {
            big.SceneObject.SetActive(false);
            small.SceneObject.SetActive(false);
            maps.AddBigmapItem(type, big, uid);
            maps.AddMinimapItem(type, small, uid);
        }
    }
}
