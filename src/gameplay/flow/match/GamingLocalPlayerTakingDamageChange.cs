using Tovan.Core;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The storm begins to hurt the player, or stops.</summary>
public readonly record struct GamingLocalPlayerTakingDamageChange(bool TakingDamage) : IEvent;
