using Tovan.Core;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Somebody starts or ends his nitro.</summary>
public readonly record struct OnBroadcastN2O(PushBroadcast push) : IEvent;

/// <summary>Somebody shows an emoji.</summary>
public readonly record struct OnBroadcastEmoji(PushBroadcast push) : IEvent;
