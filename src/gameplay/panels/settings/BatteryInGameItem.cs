using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The same over the road, where the first answer of the match's server is still to come.</summary>
public sealed class BatteryInGameItem : BatteryItem
{
    public void Battery(Transform transform) => SetRefrence(transform);

    protected override long FirstPing() => 500;
}
