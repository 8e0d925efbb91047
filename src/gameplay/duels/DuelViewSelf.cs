namespace Tovan.Vantorra.GamePlay;

/// <summary>A duel in which the player races.</summary>
public abstract class DuelViewSelf : DuelView
{
    protected override void CreateGoalPoint()
    {
        base.CreateGoalPoint();
        _controller?.ViewManager.GetSelfPlayerView()?.PointTo(GoalPoint);
    }

    protected override void HideGoalPoint()
    {
        _controller?.ViewManager.GetSelfPlayerView()?.PointTo(null);
        base.HideGoalPoint();
    }

    protected override void DestroyGoalPoint()
    {
        _controller?.ViewManager.GetSelfPlayerView()?.PointTo(null);
        base.DestroyGoalPoint();
    }
}
