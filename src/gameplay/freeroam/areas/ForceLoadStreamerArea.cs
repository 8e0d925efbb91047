using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>While the player's car is inside, the world around another place is there as well.</summary>
public sealed class ForceLoadStreamerArea : RoamItem
{
    /// <summary>None of the kinds that cars do something with.</summary>
    public override EInteractItem ItemType => EInteractItem.MarkerPoint;

    public SceneObject? ForceLoadStreamer { get; set; }

    protected override void OnTriggerEntered(Collider other)
    {
        if (ForceLoadStreamer && SelfCarGameTrigger.HullOfSelf(other) is not null)
        {
            Kernel.Inst.GetModule<IWorldStreamer>()?.AddStreamerSatelliteTransformForAll(ForceLoadStreamer.Transform);
            GroundRenderer.NextEye = ForceLoadStreamer.Transform.Position;
        }
    }

    protected override void OnTriggerExited(Collider other)
    {
        if (SelfCarGameTrigger.HullOfSelf(other) is not null)
        {
            Release();
        }
    }

    protected override void OnDestroyed() => Release();

    private void Release()
    {
        if (ForceLoadStreamer)
        {
            Kernel.Inst.GetModule<IWorldStreamer>()?.RemoveStreamerSatelliteTransformForAll(ForceLoadStreamer.Transform);
            GroundRenderer.NextEye = null;
        }
    }
}
