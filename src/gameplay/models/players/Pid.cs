namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A player's seat in a match. Its number form holds for seats 0 to 9 of a team.</summary>
public readonly record struct Pid(int Team, int Index)
{
    private const int SeatsPerTeam = 10;

    public Pid(int pid)
        : this(pid / SeatsPerTeam, pid % SeatsPerTeam)
    {
    }

    public static implicit operator int(Pid pid) => (pid.Team * SeatsPerTeam) + pid.Index;

    public override string ToString() => $"[{Team}-{Index}]";
}
