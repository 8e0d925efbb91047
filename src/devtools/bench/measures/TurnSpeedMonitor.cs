using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Shows how fast a car's body and the way it goes turn, as a mean of the last steps.</summary>
public sealed class TurnSpeedMonitor : Component
{
    private const int LIST_COUNT = 5;

    /// <summary>Degrees of each step.</summary>
    private readonly List<float> _listDirObjDiff = new(LIST_COUNT);

    private readonly List<float> _listDirSpeedDiff = new(LIST_COUNT);
    private Vector3 _lastObjDir;
    private Vector3 _lastSpeedDir;
    private Body _rig = null!;

    public Text? text_DirObj;
    public Text? text_DirSpeed;

    /// <summary>Degrees a second.</summary>
    public float BodyRate => RateOf(_listDirObjDiff);

    public float VelocityRate => RateOf(_listDirSpeedDiff);

    protected override void OnCreated()
    {
        _rig = GetComponent<Body>()!;
        (_lastObjDir, _lastSpeedDir) = Directions();
    }

    protected override void OnPhysicsStep()
    {
        (Vector3 body, Vector3 velocity) = Directions();
        _listDirObjDiff.AddObj_ConstantLength(Vectors.Angle(_lastObjDir, body), LIST_COUNT);
        _listDirSpeedDiff.AddObj_ConstantLength(Vectors.Angle(_lastSpeedDir, velocity), LIST_COUNT);
        (_lastObjDir, _lastSpeedDir) = (body, velocity);
        text_DirObj?.Value = FormattableString.Invariant($"模型方向角速度: {BodyRate:F4}");
        text_DirSpeed?.Value = FormattableString.Invariant($"速度方向角速度: {VelocityRate:F4}");
        Log.Info(FormattableString.Invariant($"模型方向角速度: {BodyRate} \r\n速度方向角速度: {VelocityRate}"));
    }

    private static float RateOf(List<float> degrees) => (degrees.Sum() / LIST_COUNT / Clock.FixedStep).IsO();

    private (Vector3 Body, Vector3 Velocity) Directions() => (Transform.Forward.IsO(), _rig.Velocity.IsO(0.001f));
}
