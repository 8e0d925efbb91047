using System.Numerics;
using Google.Protobuf.Collections;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Network;

/// <summary>Turns vectors into the fixed-point numbers of the match server, places what it moves, and asks which fields of its state have changed.</summary>
public static class NetworkUtil
{
    public static VantorraV2.Vector3 ConvertToVantorraVector3(Vector3 value) => ConvertToVantorraVector3(value.X, value.Y, value.Z);

    public static VantorraV2.Vector3 ConvertToVantorraVector3(double x, double y, double z) =>
        new() { X = Const.ConvertToRemoteFloat(x), Y = Const.ConvertToRemoteFloat(y), Z = Const.ConvertToRemoteFloat(z) };

    /// <summary>Fills a vector that is used again and again.</summary>
    public static void ConvertToVantorraVector3(VantorraV2.Vector3 target, Vector3 value)
    {
        target.X = Const.ConvertToRemoteFloat(value.X);
        target.Y = Const.ConvertToRemoteFloat(value.Y);
        target.Z = Const.ConvertToRemoteFloat(value.Z);
    }

    /// <summary>Fills it with a place in the world. The world's origin never moves, so nothing is added.</summary>
    public static void ConvertToSendWorldPos(VantorraV2.Vector3 target, Vector3 worldPosition) => ConvertToVantorraVector3(target, worldPosition);

    public static VantorraV2.Vector4 ConvertToVantorraVector4(Quaternion value)
    {
        VantorraV2.Vector4 made = new();
        ConvertToVantorraVector4(made, value);
        return made;
    }

    /// <summary>Fills a turn that is used again and again.</summary>
    public static void ConvertToVantorraVector4(VantorraV2.Vector4 target, Quaternion value)
    {
        target.X = Const.ConvertToRemoteFloat(value.X);
        target.Y = Const.ConvertToRemoteFloat(value.Y);
        target.Z = Const.ConvertToRemoteFloat(value.Z);
        target.W = Const.ConvertToRemoteFloat(value.W);
    }

    public static void SetLocalPos(Transform transform, Vector3 position) => transform.LocalPosition = position;

    public static void SetRigidBodyPos(Body body, Vector3 position) => body.Position = position;

    /// <summary>Whether the last diff wrote that field. Without a message none was written.</summary>
    public static bool CheckFieldDirty(IDirtyMap? message, int field) => CheckFieldDirty(message?.DirtyFieldMap, field);

    public static bool CheckFieldDirty(MapField<int, bool>? dirtyFields, int field) =>
        dirtyFields is not null && dirtyFields.TryGetValue(field, out bool isDirty) && isDirty;
}
