using Tovan.Engine;

namespace Tovan.Vantorra.NewbieGuide;

/// <summary>A step of the first-time guide.</summary>
public interface IGuideBehavior
{
    int SelfID { get; }

    /// <summary>The step that follows.</summary>
    int SuccessID { get; }

    /// <summary>The save point to go back to when it fails.</summary>
    int BackID { get; }

    void Execute();

    /// <summary>Takes back what it has done, whether it has ended or not.</summary>
    void Undo();

    /// <summary>Brings about what it would leave behind, without showing or saying anything.</summary>
    GameTask Skip();

    void OnGuideComplete();

    void OnGuideFailed();

    void OnDestroy();
}
