using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A car that follows what another client or a computer driver makes of it.</summary>
public class CarSimulator : Component
{
    public PlayerModelData? PlayerData { get; set; }

    public Transform CarTransform => Transform;
}
