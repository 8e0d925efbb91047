namespace Tovan.Vantorra.GamePlay;

/// <summary>One way for things that wander, as its file has it.</summary>
public sealed class NeutralWayPoints
{
    public int id;
    public List<NeutralWayPoint> wayPoints = [];
}
