namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>One of the two racers of a free-roam duel.</summary>
public partial class FreeRoamPkPlayerModelData : IPkPlayerData
{
    int IPkPlayerData.uid => Uid;

    bool IPkPlayerData.completed => FinishTimestampMs > 0;
}
