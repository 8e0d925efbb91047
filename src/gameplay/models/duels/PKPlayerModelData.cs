namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>One racer of a duel in a match.</summary>
public partial class PKPlayerModelData : IPkPlayerData
{
    /// <summary>Points if the duel ended now.</summary>
    public int CalcScore;

    /// <summary>The place in the race now, from 1.</summary>
    public int CalcRank;

    int IPkPlayerData.uid => Uid;

    bool IPkPlayerData.completed => Completed;

    /// <summary>Metres to the goal; kept while the race is sorted.</summary>
    internal float DistanceLeft { get; set; }
}
