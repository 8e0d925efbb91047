using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How a name looks in free roam: plain, leading the player's convoy, or racing.</summary>
public sealed class WaypointUIFreeRoam : Component
{
    private const int Plain = 0;
    private const int Leads = 1;
    private const int Races = 2;

    private static readonly Colour s_dark = new(0, 0, 0);

    private RoamTagParts _parts = null!;
    private int _type;

    private int Uid => GetComponent<WaypointUI_PlayerID>()?.waypoint is WaypointPlayerID owner ? owner.Uid : 0;

    protected override void OnCreated()
    {
        _parts = new RoamTagParts(Transform);
        this.Listen(GameplayEvent.SET_FORMATION_ROLE, OnSetFormationRole);
        this.Listen(EventName.CHANGE_WAYPOINT_PLAYER_UID_BG, OnChangeBg);
        this.Listen(EventName.CHANGE_WAYPOINT_PLAYER_UID_PK_DISABLE, OnChangePkDisable);
    }

    private void SetType(int type)
    {
        if (type is < Plain or > Races)
        {
            return;
        }

        _parts.PkingTitle.SetActive(type == Races);
        _parts.LeaderTitle.SetActive(type == Leads);
        _parts.Title.Enabled = type == Plain;
        _parts.TextID.Colour = type == Leads ? s_dark : Colour.White;
    }

    private void OnChangeBg(int uid, int type)
    {
        if (uid == Uid)
        {
            _type = type;
            SetType(type);
        }
    }

    private void OnChangePkDisable(int uid, bool isDisabled)
    {
        if (uid == Uid)
        {
            _parts.PkDisable.SetActive(isDisabled);
        }
    }

    /// <summary>A convoy has a leader only for those who are in it.</summary>
    private void OnSetFormationRole(FormationRole role)
    {
        if (role == FormationRole.Teammate)
        {
            SetType(_type);
        }
        else if (role == FormationRole.None && _type == Leads)
        {
            SetType(Plain);
        }
    }
}
