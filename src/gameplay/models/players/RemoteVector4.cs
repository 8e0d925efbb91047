/*
 * Keeps the four parts of a quaternion as doubles, converted from wire numbers in FromPb and back
 * to them in GetSendPb. ToQuaternion narrows them to floats. The parts are passed on as they come:
 * nothing here normalises them.
 */
using System.Numerics;
using Tovan.StateSync;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A turn as it travels.</summary>
public sealed class RemoteVector4 : BaseObject<RemoteVector4, VantorraV2.Vector4>
{
    public double X;
    public double Y;
    public double Z;
    public double W;

    public Quaternion ToQuaternion() => new((float)X, (float)Y, (float)Z, (float)W);

    public void Copy(RemoteVector4 other) => (X, Y, Z, W) = (other.X, other.Y, other.Z, other.W);

    public void Copy(Vector4 other) => (X, Y, Z, W) = (other.X, other.Y, other.Z, other.W);

    public override VantorraV2.Vector4 GetSendPb() => new()
    {
        X = Const.ConvertToRemoteFloat(X),
        Y = Const.ConvertToRemoteFloat(Y),
        Z = Const.ConvertToRemoteFloat(Z),
        W = Const.ConvertToRemoteFloat(W),
    };

    public override void Clear()
    {
        base.Clear();
        // W goes to 0 as well, so a cleared turn is the zero quaternion, not the identity (0, 0,
        // 0, 1).
        X = Y = Z = W = 0;
    }

    protected override void FromPb(VantorraV2.Vector4 message)
    {
        X = Const.ConvertFromRemoteFloat(message.X);
        Y = Const.ConvertFromRemoteFloat(message.Y);
        Z = Const.ConvertFromRemoteFloat(message.Z);
        W = Const.ConvertFromRemoteFloat(message.W);
        Updated();
    }
}
