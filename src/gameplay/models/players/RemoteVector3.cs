/*
 * Holds three coordinates as doubles, filled from a wire message by FromPb or from another vector
 * by Copy. ToVector3 narrows them to floats for calculation, and GetSendPb makes a message of them
 * again.
 */
using Tovan.StateSync;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A place, speed or turning speed as it travels: whole numbers on the wire, metres here.</summary>
public sealed class RemoteVector3 : BaseObject<RemoteVector3, VantorraV2.Vector3>
{
    public double X;
    public double Y;
    public double Z;

    public Vector3 ToVector3() => new((float)X, (float)Y, (float)Z);

    /// <summary>
    /// Calls no Updated itself: RemotePosition.Copy takes over place, speed and turn first, then
    /// calls it once for the whole state.
    /// </summary>
    public void Copy(RemoteVector3 other) => (X, Y, Z) = (other.X, other.Y, other.Z);

    public void Copy(Vector3 other) => (X, Y, Z) = (other.X, other.Y, other.Z);

    public override VantorraV2.Vector3 GetSendPb() => NetworkUtil.ConvertToVantorraVector3(X, Y, Z);

    public override void Clear()
    {
        base.Clear();
        X = Y = Z = 0;
    }

    protected override void FromPb(VantorraV2.Vector3 message)
    {
        X = Const.ConvertFromRemoteFloat(message.X);
        Y = Const.ConvertFromRemoteFloat(message.Y);
        Z = Const.ConvertFromRemoteFloat(message.Z);
        Updated();
    }
}
