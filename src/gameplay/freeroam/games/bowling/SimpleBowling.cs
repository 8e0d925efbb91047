using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A pin.</summary>
public sealed class SimpleBowling : Component
{
    /// <summary>Degrees from which on it is down.</summary>
    private const float Fallen = 15;

    private Body _RB = null!;
    private Vector3 _originPos;
    private Quaternion _originRot;

    /// <summary>Its place among the pins on the display.</summary>
    public int Index { get; set; }

    public bool IsDown() => Vectors.Angle(Vector3.Transform(Vector3.UnitY, _RB.Rotation), Vector3.UnitY) > Fallen;

    public void ResetBowling()
    {
        _RB.SetPose(_originPos, _originRot);
        _RB.Velocity = _RB.AngularVelocity = default;
        Kernel.Event.Invoke(UIEventName.SetBowlingIsDown, Index, false);
    }

    protected override void OnStarted()
    {
        _RB = GetComponent<Body>()!;
        _originPos = Transform.Position;
        _originRot = Transform.Rotation;
    }
}
