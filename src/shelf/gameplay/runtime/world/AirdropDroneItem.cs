using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A drone that brings an airdrop, as a thing of its own beside the crate.</summary>
public sealed class AirdropDroneItem : InteractItem
{
    /// <summary>Metres above the sea, well over the crates.</summary>
    public float FlyHeight { get; set; } = 1000;

    public override EInteractItem ItemType => EInteractItem.Airdrop;

    [Transient]
    public AirdropInfoModelData? airDropData { get; set; }
}
