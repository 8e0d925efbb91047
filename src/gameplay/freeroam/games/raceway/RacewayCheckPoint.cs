/*
 * Remembers that the player's car has touched this trigger; further touches change nothing until
 * ResetCheck clears it for a new lap.
 */
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A place that belongs to the lap.</summary>
public sealed class RacewayCheckPoint : Component
{
    [Transient]
    public bool IsChecked { get; private set; }

    public void ResetCheck() => IsChecked = false;

    protected override void OnTriggerEntered(Collider other) => IsChecked |= SelfCarGameTrigger.HullOfSelf(other) is not null;
}
