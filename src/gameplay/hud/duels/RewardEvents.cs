using Tovan.Core;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The winner of a duel may choose a car.</summary>
public readonly record struct GamingPkRewardUIOpen : IEvent;

/// <summary>The choice has closed without one.</summary>
public readonly record struct GamingPkRewardUIHide : IEvent;

/// <summary>The car is his.</summary>
public readonly record struct GamingSelectPkReward : IEvent;
