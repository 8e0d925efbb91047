using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Turns and springs like another wheel of its side, on cars with more than two axles.</summary>
[CallbackOrder(Late = 50)]
public sealed class TwinWheel : Component
{
    public Transform? Lead;

    protected override void OnLateFrame()
    {
        if (Lead)
        {
            Transform.SetLocalPose(Lead.LocalPosition, Lead.LocalRotation);
        }
    }
}
