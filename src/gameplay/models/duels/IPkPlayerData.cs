namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>One racer of a duel.</summary>
public interface IPkPlayerData
{
    int uid { get; }

    /// <summary>Whether he has reached the goal.</summary>
    bool completed { get; }
}
