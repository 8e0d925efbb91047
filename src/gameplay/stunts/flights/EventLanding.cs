using Tovan.Core;

namespace Vantorra.Logic.GoodGood;

/// <param name="lv">3 for a perfect landing, 0 for one that is no stunt.</param>
public readonly record struct EventLanding(int lv) : IEvent;
