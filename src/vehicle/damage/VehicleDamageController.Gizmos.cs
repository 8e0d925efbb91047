using System.Numerics;
using Tovan.Engine.Drawing;

namespace Tovan.Vantorra.Car;

/// <content>Shows developers where the car was hit lately, and how hard.</content>
public sealed partial class VehicleDamageController
{
    private readonly GizmoData[] GizmosData = new GizmoData[20];
    private int CurrentGizmoIndex;

    /// <summary>Writes down each hit, and draws the last ones in the world.</summary>
    public bool EnableLogAndGizmo { get; set; }

    protected override void OnFrame()
    {
        if (!EnableLogAndGizmo)
        {
            return;
        }

        foreach (GizmoData hit in GizmosData)
        {
            if (hit != default)
            {
                DebugDraw.WireSphere(hit.ContactPoint, 0.1f, 0xFF0000);
                DebugDraw.Line(hit.ContactPoint, hit.ContactPoint + hit.Force, 0xFFFF00);
                DebugDraw.Line(hit.ContactPoint, hit.ContactPoint + (hit.Normal * 0.1f), 0x0000FF);
            }
        }
    }

    private void Remember(in DamageData hit)
    {
        CurrentGizmoIndex = (CurrentGizmoIndex + 1) % GizmosData.Length;
        GizmosData[CurrentGizmoIndex] = new GizmoData(hit.DamagePoint, hit.SurfaceNormal, hit.DamageForce);
    }

    private readonly record struct GizmoData(Vector3 ContactPoint, Vector3 Normal, Vector3 Force);
}
