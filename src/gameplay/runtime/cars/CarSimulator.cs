using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A car that follows what another client or a computer driver makes of it.</summary>
public class CarSimulator : VehicleSimulator
{
    [Engine.Transient]
    public PlayerModelData? PlayerData { get; set; }

    [Engine.Transient]
    public int Uid { get; set; }

    /// <summary>Called when the player leaves the track while he is watched.</summary>
    [Engine.Transient]
    public Action? OnWatchPlayerOut { get; set; }

    protected bool beWatched { get; private set; }

    public void SetBeWatchedState(bool value) => beWatched = value;

    public int CarId => PlayerData?.CarId ?? 0;

    public int Team => PlayerData?.Team ?? 0;
}
