namespace Tovan.Vantorra.GamePlay;

/// <summary>A duel in which the player races.</summary>
public abstract class DuelViewSelf : DuelView
{
    protected override void CreateGoalPoint()
    {
        base.CreateGoalPoint();
        PointTo(GoalPoint);
    }

    protected override void HideGoalPoint()
    {
        PointTo(null);
        base.HideGoalPoint();
    }

    protected override void DestroyGoalPoint()
    {
        PointTo(null);
        base.DestroyGoalPoint();
    }
}
