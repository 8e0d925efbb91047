using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>The latest speeds, places and circles of a car that is measured, one of each a physics step.</summary>
internal sealed class DriveSamples(int places = 20)
{
    public const int LIST_COUNT = 500;

    private readonly List<Vector3> _listPoint = new(places);

    /// <summary>km/h, the oldest first.</summary>
    public List<float> Speeds { get; } = new(LIST_COUNT);

    /// <summary>Metres.</summary>
    public List<float> Radii { get; } = new(LIST_COUNT);

    public StatisticsData SpeedData { get; private set; }

    public StatisticsData RadiusData { get; private set; }

    public bool HasSpeeds => Speeds.Count == LIST_COUNT;

    public bool HasRadii => Radii.Count == LIST_COUNT;

    /// <summary>km/h between the newest and the oldest speed.</summary>
    public float SpeedChange => MathF.Abs(Speeds[^1] - Speeds[0]);

    /// <summary>The speed neither drifts nor swings.</summary>
    public bool IsSteady(float tolerance, float? variance = null) => HasSpeeds && SpeedChange < tolerance && SpeedData.Variance < (variance ?? tolerance);

    public void Take(Body car)
    {
        Speeds.AddObj_ConstantLength(car.Velocity.Length() * CarScore_Base.SPEED_PER_SECOND_2_HOUR, LIST_COUNT);
        _listPoint.AddObj_ConstantLength(car.Position, places);
        if (_listPoint.Count == places)
        {
            // Two chords of the way: far apart where there are enough places.
            Radii.AddObj_ConstantLength(
                places < 20
                    ? ArtTool.MaximumRadius(_listPoint[0], _listPoint[^2], _listPoint[1], _listPoint[^1])
                    : ArtTool.MaximumRadius(_listPoint[0], _listPoint[9], _listPoint[10], _listPoint[19]),
                LIST_COUNT);
        }

        SpeedData = StatisticsData.Calculate(Speeds);
        RadiusData = StatisticsData.Calculate(Radii);
    }

    public void Clear()
    {
        Speeds.Clear();
        Radii.Clear();
        _listPoint.Clear();
    }

    public override string ToString() => $"转弯半径    {RadiusData.ToStr}    \r\n转弯速度    {SpeedData.ToStr}";
}
