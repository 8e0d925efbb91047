using Tovan.Core.Pool;
using Tovan.StateSync;
using Tovan.Vantorra.Car;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The state of a car at one instant, as its driver's client reported it.</summary>
public sealed class RemotePosition : BaseObject<RemotePosition, PositionInfo>
{
    public int Tick;
    public RemoteVector3 Position = null!;
    public RemoteVector3 Velocity = null!;
    public RemoteVector4 Rotation = null!;
    public float HorizontalSteer;
    public DriveState DriveState;
    public Vector3 AngularVelocity;

    /// <summary>Taken from a pool; whoever uses it up gives it back with <see cref="Release"/>.</summary>
    public static RemotePosition Get() => FastGenericPool<RemotePosition>.Get();

    public void Release()
    {
        Clear();
        FastGenericPool<RemotePosition>.Release(this);
    }

    public void Copy(RemotePosition other)
    {
        Tick = other.Tick;
        Position.Copy(other.Position);
        Velocity.Copy(other.Velocity);
        Rotation.Copy(other.Rotation);
        HorizontalSteer = other.HorizontalSteer;
        DriveState = other.DriveState;
        AngularVelocity = other.AngularVelocity;
        Updated();
    }

    /// <summary>Tells nobody: the state that comes with a player's data is a starting point, not a movement.</summary>
    public void Copy(RigidStateModelData rigidState) => ModelExtensions.To(rigidState, this);

    public PositionModel GetPositionModel() => new(
        Tick, Position.ToVector3(), Velocity.ToVector3(), Rotation.ToQuaternion(), AngularVelocity, HorizontalSteer, (int)DriveState);

    public override PositionInfo GetSendPb()
    {
        PositionInfo info = new() { Pos = new(), Vel = new(), Rot = new() };
        info.From(GetPositionModel());
        return info;
    }

    public override void Clear()
    {
        base.Clear();
        Tick = 0;
        Position.Clear();
        Velocity.Clear();
        Rotation.Clear();
        HorizontalSteer = 0;
        DriveState = DriveState.Normal;
        AngularVelocity = default;
    }

    protected override void Init()
    {
        Position = new RemoteVector3();
        Velocity = new RemoteVector3();
        Rotation = new RemoteVector4();
    }

    protected override void FromPb(PositionInfo message)
    {
        ModelExtensions.To(message, this);
        Updated();
    }
}
