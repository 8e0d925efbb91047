using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Lets convoys snake along the way that their leaders have driven.</summary>
public sealed partial class FormationManager2 : Component
{
    private readonly Dictionary<int, Team> _teams = [];

    /// <summary>Lengths of <see cref="Diameter"/> of the way that are kept behind the last car: so far all can back away from a leader in reverse.</summary>
    public int SurplusNum = 3;

    /// <summary>Seconds in which a gap closes.</summary>
    public float ReformationDuration = 1;

    /// <summary>Metres of the way between two cars. The near camera hangs up to 8 m behind its car: whoever follows stays behind it.</summary>
    public float Diameter = 12;

    public bool GetTeam(int teamId, out Team? team) => _teams.TryGetValue(teamId, out team);

    public void NewFormation(int teamId, IFormationView head)
    {
        if (!_teams.TryGetValue(teamId, out Team? team))
        {
            _teams[teamId] = team = new Team(this);
        }

        team.NewFormation(teamId, head);
    }

    public void DestructFormation(int teamId)
    {
        if (_teams.Remove(teamId, out Team? team))
        {
            team.DestructFormation();
        }
    }

    public bool Contains(int teamId, IFormationView view, out FormationRole role)
    {
        role = FormationRole.None;
        return _teams.TryGetValue(teamId, out Team? team) && team.Contains(view, out role);
    }

    public void AddToTail(int teamId, IFormationView view) => _teams.GetValueOrDefault(teamId)?.AddToTail(view);

    /// <summary>Two calls make two cars change their places.</summary>
    public void AddToSwitch(int teamId, IFormationView view) => _teams.GetValueOrDefault(teamId)?.AddToSwitch(view);

    public void RemoveAt(int teamId, int index) => _teams.GetValueOrDefault(teamId)?.RemoveAt(index);

    protected override void OnFrame()
    {
        foreach (Team team in _teams.Values)
        {
            if (team.IsExists())
            {
                team.CheckDirtyView();
                team.SnakeMovement(Clock.DeltaTime);
            }
        }
    }

    protected override void OnPhysicsStep()
    {
        foreach (Team team in _teams.Values)
        {
            if (team.IsExists())
            {
                team.ManageBody();
            }
        }
    }
}
