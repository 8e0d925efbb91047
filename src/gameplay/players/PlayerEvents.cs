using Tovan.Core;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What the players' views tell each other.</summary>
internal static class PlayerEvents
{
    /// <summary>This client has got, or lost, the wheel of a computer driver.</summary>
    [Carries("int uid, bool gained")] public const string GainAiControl = nameof(GainAiControl);
}
