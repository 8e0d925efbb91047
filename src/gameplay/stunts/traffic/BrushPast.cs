using Tovan.Core;

namespace Vantorra.Logic.GoodGood;

/// <summary>Another car was passed closely enough to be praised.</summary>
/// <param name="time">Game time in seconds.</param>
public readonly record struct BrushPast(BesideCars.Direction direction, float time) : IEvent;
