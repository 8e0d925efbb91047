namespace Vantorra.Logic.Tutorial;

/// <summary>A contest of the lessons that runs against time.</summary>
public interface IStageController
{
    bool IsPlaying { get; }

    void Tick(float dt);
}
