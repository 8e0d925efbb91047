using Tovan.Core;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A notice from another player has arrived.</summary>
public readonly record struct PushOpaqueActionEvent(OpaqueActionModel push) : IEvent;
