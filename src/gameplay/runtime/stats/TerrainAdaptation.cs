using System.Numerics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Tells the server how many metres of a race went over which ground.</summary>
internal sealed class TerrainAdaptation
{
    /// <summary>Physics steps on the ground between two reports.</summary>
    private const int ReportFixedUpdateThreshold = 250;

    /// <summary>The last one stands for the whole way.</summary>
    private static readonly (GroundType Type, int Code)[] s_grounds = [(GroundType.Asphalt, 0), (GroundType.Ground, 1), (GroundType.Ground_Soft, 2), (GroundType.OTHER, 100)];

    /// <summary>Wheels that stood on each ground, one for each step.</summary>
    private readonly int[] _samples = new int[s_grounds.Length];

    private int _pkId;
    private int _tickElapsed;
    private float _distElapsed;
    private Vector3 _lastPos;

    public void Begin(CarController car, int pk_id)
    {
        Clear();
        _pkId = pk_id;
        _lastPos = car.Transform.Position;
        car.OnPhysicsStep += Step;
    }

    public void End(CarController car) => car.OnPhysicsStep -= Step;

    /// <summary>Without a step on the ground there is nothing to tell.</summary>
    public void Report()
    {
        float all = _samples[^1];
        for (int i = 0; i < s_grounds.Length && all > 0; i++)
        {
            GameLogicConnection.Inst?.RequestReportGroundType(_pkId, s_grounds[i].Code, _samples[i] / all * _distElapsed);
        }

        Clear();
    }

    private void Clear()
    {
        Array.Clear(_samples);
        _tickElapsed = 0;
        _distElapsed = 0;
    }

    private void Step(VehicleController car)
    {
        if (!car.VehicleIsFullyGrounded)
        {
            return;
        }

        foreach (Wheel wheel in car.Wheels)
        {
            GroundType ground = wheel.CurrentGroundConfig.GroundType;
            for (int i = 0; i < s_grounds.Length; i++)
            {
                _samples[i] += s_grounds[i].Type == ground || s_grounds[i].Type == GroundType.OTHER ? 1 : 0;
            }
        }

        _distElapsed += Vector3.Distance(_lastPos, car.Transform.Position);
        _lastPos = car.Transform.Position;
        if (++_tickElapsed == ReportFixedUpdateThreshold)
        {
            Report();
        }
    }
}
