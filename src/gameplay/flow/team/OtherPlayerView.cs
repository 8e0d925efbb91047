namespace Tovan.Vantorra.GamePlay.Team;

/// <summary>Another human in a team.</summary>
public sealed class OtherPlayerView : GamePlay.OtherPlayerView
{
    protected override void OnRankChange(int preRank, int curRank)
    {
        if (preRank == 0 && IsBeingWatched())
        {
            WatchedPlace.Show(Data(), curRank, DestroyToken).Forget();
        }
    }
}
