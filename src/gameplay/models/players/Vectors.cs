/*
 * Turns the state models' separate fields into System.Numerics values, narrowing each to float.
 * Position, velocity and rotation are read through Value and only cast.
 */
using System.Numerics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Model;

// The vectors of the match's state as those of the engine.
public partial class PositionModelData
{
    public Vector3 ToVector3() => new((float)X.Value, (float)Y.Value, (float)Z.Value);
}

public partial class VelocityModelData
{
    public Vector3 ToVector3() => new((float)X.Value, (float)Y.Value, (float)Z.Value);
}

public partial class RotateModelData
{
    public Vector4 ToVector4() => new((float)X.Value, (float)Y.Value, (float)Z.Value, (float)W.Value);

    public Quaternion ToQuaternion() => new((float)X.Value, (float)Y.Value, (float)Z.Value, (float)W.Value);
}

public partial class Vector3ModelData
{
    /// <summary>
    /// These fields still hold wire numbers, so each must go through ConvertFromRemoteFloat before
    /// the cast to float.
    /// </summary>
    public Vector3 ToVector3() => new(
        (float)Const.ConvertFromRemoteFloat(X), (float)Const.ConvertFromRemoteFloat(Y), (float)Const.ConvertFromRemoteFloat(Z));
}
