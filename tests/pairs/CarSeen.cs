using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;
using Quaternion = System.Numerics.Quaternion;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>A car as one of the games shows it in one frame.</summary>
/// <param name="Height">Metres over the ground.</param>
/// <param name="WheelTurn">Turns a minute of a front wheel.</param>
/// <param name="IsDrivenHere">By this game's player, or by a computer driver that it steers.</param>
internal readonly record struct CarSeen(int Uid, Vector3 Place, Quaternion Turn, float Kmh, float Height, float WheelTurn, bool IsDrivenHere)
{
    public static CarSeen[] All() =>
        PlayManager.Ins is null ? [] : [.. DataUtils.PlayerDatas.Values.Where(static player => player.GetView()?.Car() is not null).Select(Of)];

    public static CarSeen Read(BinaryReader from) => new(
        from.ReadInt32(), ReadVector(from), new Quaternion(ReadVector(from), from.ReadSingle()), from.ReadSingle(), from.ReadSingle(), from.ReadSingle(), from.ReadBoolean());

    public void Write(BinaryWriter to)
    {
        to.Write(Uid);
        foreach (float number in (ReadOnlySpan<float>)[Place.X, Place.Y, Place.Z, Turn.X, Turn.Y, Turn.Z, Turn.W, Kmh, Height, WheelTurn])
        {
            to.Write(number);
        }

        to.Write(IsDrivenHere);
    }

    private static CarSeen Of(PlayerModelData player)
    {
        PlayerView view = player.GetView()!;
        ICar car = view.Car()!;
        Vector3 place = car.VisualTransform.Position;
        float height = PhysicsWorld.Raycast(place + (Vector3.UnitY * 3), -Vector3.UnitY, out RayHit ground, 500, Layers.GroundMask) ? place.Y - ground.Point.Y : float.NaN;
        bool isDrivenHere = view is SelfPlayerView || view is AIPlayerView { carLogic.IsLocalControl: true };
        CarSimulator? follower = isDrivenHere ? null : view.GetCarSimulator();
        return new CarSeen(player.Uid, place, car.VisualTransform.Rotation, follower?.SpeedInHour ?? car.SpeedInHour, height, (follower?.IWheels ?? car.IWheels)[0].RPM, isDrivenHere);
    }

    private static Vector3 ReadVector(BinaryReader from) => new(from.ReadSingle(), from.ReadSingle(), from.ReadSingle());
}
