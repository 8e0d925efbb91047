/*
 * Keeps X and Z as doubles and converts them to and from the Point message with a matching pair of
 * Const methods.
 */
using Tovan.StateSync;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A place on the map as commands carry it.</summary>
public sealed class RemoteVector2 : BaseObject<RemoteVector2, Point>
{
    public double X;
    public double Z;

    /// <summary>
    /// Height is not carried, so Y comes out as 0.
    /// </summary>
    public Vector3 ToV3() => new((float)X, 0, (float)Z);

    public override Point GetSendPb() => new() { PositionX = Const.ConvertToRemoteFloat(X), PositionZ = Const.ConvertToRemoteFloat(Z) };

    public override void Clear()
    {
        base.Clear();
        X = Z = 0;
    }

    protected override void FromPb(Point message)
    {
        X = Const.ConvertFromRemoteFloat(message.PositionX);
        Z = Const.ConvertFromRemoteFloat(message.PositionZ);
        // Called last, when both coordinates already hold the new place.
        Updated();
    }
}
