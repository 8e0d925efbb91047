using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>A pose that its owner keeps and brings up to date: where a car was a step ago, where a camera falls back to.</summary>
public sealed class TranInfo
{
    public TranInfo()
    {
    }

    public TranInfo(Vector3 position, Quaternion rotation) => UpdateTranInfo(position, rotation);

    public TranInfo(TranInfo transformInformation) => UpdateTranInfo(transformInformation.Position, transformInformation.Rotation);

    public TranInfo(Transform tran, bool isLocal)
    {
        Position = isLocal ? tran.LocalPosition : tran.Position;
        Rotation = isLocal ? tran.LocalRotation : tran.Rotation;
    }

    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    /// <summary>Degrees, x in -90..90, y and z in -180..180.</summary>
    public Vector3 EulerAngles => ArtTool.QuaternionToEuler(Rotation);

    // Straight from the rotation: by way of Euler angles a pose with its nose up would lose its heading.
    public Matrix4 L2W_Dir => Matrix4.Rotate(Rotation);

    public Matrix4 W2L_Dir => Matrix4.Rotate(Quaternion.Conjugate(Rotation));

    public Matrix4 L2W_Point => Matrix4.Trs(Position, Rotation, Vector3.One);

    public Matrix4 W2L_Point => W2L_Dir * Matrix4.Translate(-Position);

    public void UpdateTranInfo(Transform tran) => UpdateTranInfo(tran.Position, tran.Rotation);

    public void UpdateTranInfo(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public void SetTranInfoToTransform(Transform tran) => tran.SetPose(Position, Rotation);

    public Vector3 TranInfoDirection(Vector3 v) => Vector3.Transform(v, Rotation);

    public Vector3 InverseTranInfoDirection(Vector3 v) => Vector3.Transform(v, Quaternion.Conjugate(Rotation));

    public Vector3 TranInfoPoint(Vector3 v) => TranInfoDirection(v) + Position;

    public Vector3 InverseTranInfoPoint(Vector3 v) => InverseTranInfoDirection(v - Position);

    public override string ToString() => "Position:" + Position.ToStr(40) + "    Rotation:" + Rotation.ToStr(40);
}
