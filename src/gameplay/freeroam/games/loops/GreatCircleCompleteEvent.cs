using Tovan.Core;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The player has driven through a loop.</summary>
public readonly record struct GreatCircleCompleteEvent(GreatCircleTrigger.Type type) : IEvent;
