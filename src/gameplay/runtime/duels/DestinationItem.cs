using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The mark on a goal: a car that this client steers arrives by touching it.</summary>
public sealed class DestinationItem : Component
{
    public IPkData? PkData { get; set; }

    public FinalDuelInfoModelData? FinalDuelInfoModelData { get; set; }
}
