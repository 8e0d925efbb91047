using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>Whoever drives through sets the pins up again.</summary>
public sealed class SimpleBowlingReseter : SelfCarGameTrigger
{
    public SimpleBowlingField? Field { get; set; }

    protected override void OnGameTriggerEnter(ICar car) => Field?.ResetAllBowling();
}
