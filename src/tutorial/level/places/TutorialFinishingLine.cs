using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>Where a duel ends.</summary>
public sealed class TutorialFinishingLine : Component
{
    /// <summary>Metres around it that count as there.</summary>
    public float radius = 20;
}
