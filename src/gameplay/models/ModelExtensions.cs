using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>Car states to and from the wire, and whom a player races against.</summary>
public static class ModelExtensions
{
    // What stands where in the extra numbers of a car state. The drive state is plain, the rest in fixed point.
    private const int Steering = 0;
    private const int Drive = 1;
    private const int AngularX = 2;

    /// <summary>Fills a message that is used again and again.</summary>
    public static void From(this PositionInfo info, in PositionModel model)
    {
        info.Tick = model.Tick;
        NetworkUtil.ConvertToSendWorldPos(info.Pos, model.Position);
        NetworkUtil.ConvertToVantorraVector3(info.Vel, model.Velocity);
        NetworkUtil.ConvertToVantorraVector4(info.Rot, model.Rotation);
        info.ExtraDatas.Clear();
        info.ExtraDatas.Add(Const.ConvertToRemoteFloat(model.Horizontal));
        info.ExtraDatas.Add(model.DriveState);
        info.ExtraDatas.Add(Const.ConvertToRemoteFloat(model.AngularVelocity.X));
        info.ExtraDatas.Add(Const.ConvertToRemoteFloat(model.AngularVelocity.Y));
        info.ExtraDatas.Add(Const.ConvertToRemoteFloat(model.AngularVelocity.Z));
    }

    public static void To(this PositionInfo pbData, RemotePosition model)
    {
        model.Tick = pbData.Tick;
        model.Position.From(pbData.Pos);
        model.Velocity.From(pbData.Vel);
        model.Rotation.From(pbData.Rot);
        ReadExtra(pbData.ExtraDatas, model);
    }

    public static void To(this RigidStateModelData other, RemotePosition model)
    {
        model.Tick = other.Tick;
        model.Position.Copy(other.Pos.ToVector3());
        model.Velocity.Copy(other.Vel.ToVector3());
        model.Rotation.Copy(other.Rot.ToVector4());
        ReadExtra(other.ExtraData, model);
    }

    /// <summary>0 for a place that the list doesn't have.</summary>
    public static int ListGet(this IList<int> list, int index) => index >= 0 && index < list.Count ? list[index] : 0;

    /// <summary>The team that the player's own team races against; 0 when it races against none.</summary>
    public static int DuelTeam(this PlayerModelData data)
    {
        foreach (IPkData duel in DataUtils.duelInfos)
        {
            if (duel.TryGetOpponentTeam(data.Team, out int opponent))
            {
                return opponent;
            }
        }

        return 0;
    }

    /// <summary>Whom the player races against; 0 when he races against nobody.</summary>
    public static int DuelUid(this PlayerModelData data)
    {
        foreach (IPkData duel in DataUtils.duelInfos)
        {
            if (duel.TryGetOpponentUid(data, out int opponent))
            {
                return opponent;
            }
        }

        return 0;
    }

    /// <summary>A sender without extra numbers leaves what was known.</summary>
    private static void ReadExtra(IList<int> extra, RemotePosition model)
    {
        if (extra.Count == 0)
        {
            return;
        }

        model.HorizontalSteer = (float)Const.ConvertFromRemoteFloat(extra.ListGet(Steering));
        model.DriveState = (DriveState)extra.ListGet(Drive);
        model.AngularVelocity = new Vector3(
            (float)Const.ConvertFromRemoteFloat(extra.ListGet(AngularX)),
            (float)Const.ConvertFromRemoteFloat(extra.ListGet(AngularX + 1)),
            (float)Const.ConvertFromRemoteFloat(extra.ListGet(AngularX + 2)));
    }
}
