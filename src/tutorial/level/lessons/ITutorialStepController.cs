namespace Vantorra.Logic.Tutorial;

/// <summary>A lesson that the guide begins, and ends when it goes back.</summary>
public interface ITutorialStepController
{
    void OnEnter();

    /// <summary>Harmless for a lesson that is not on.</summary>
    void OnExit();
}
