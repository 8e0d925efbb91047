using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.Car;

/// <summary>Tells of a car in the world whose it is.</summary>
public sealed class CarData : CarComponent
{
    private PlayerModelData? _data;

    public PlayerModelData? PlayerModelData => _data;

    /// <summary>0 when it is nobody's.</summary>
    public int Uid => _data?.Uid ?? 0;

    public int Team => _data?.Team ?? 0;

    public void SetData(PlayerModelData? data) => _data = data;
}
