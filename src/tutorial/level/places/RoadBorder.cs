using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Vantorra.Logic.Tutorial;

/// <summary>An invisible wall along both sides of some roads: it tells when the player has strayed from all of them.</summary>
public sealed class RoadBorder : Component
{
    /// <summary>Metres from one point of the road to the next that is looked at.</summary>
    private const float Step = 25;

    /// <summary>Metres above the ground at which a car is put down.</summary>
    private const float PutDown = 0.3f;

    public List<RoadStretch> Stretches = [];

    /// <summary>Metres from the road.</summary>
    public float Reach = 170;

    public string enterName = "";

    private readonly List<(Vector2 Point, string Road, float Along)> _places = [];
    private bool _isOutside;

    /// <summary>The nearest place on one of its roads, looking the way that leads to the goal.</summary>
    public (Vector3 Position, Quaternion Rotation) FindRoad(Vector3 from, Vector3 goal)
    {
        Vector2 car = Vectors.OnMap(from);
        (_, string road, float along) = _places.MinBy(place => Vector2.DistanceSquared(place.Point, car));
        (Vector3 place, Quaternion way) = RoadPlaces.Find(road, along, height: PutDown);
        bool isAway = Vector3.Dot(Vector3.Transform(Vector3.UnitZ, way), goal - place) < 0;
        return isAway ? RoadPlaces.Find(road, along, height: PutDown, isBackward: true) : (place, way);
    }

    protected override void OnEnabled() => _isOutside = false;

    protected override void OnStarted()
    {
        foreach (RoadStretch stretch in Stretches)
        {
            float end = MathF.Min(stretch.To, RoadPlaces.LengthOf(stretch.Road));
            for (float along = stretch.From; along <= end; along += Step)
            {
                _places.Add((Vectors.OnMap(RoadPlaces.Find(stretch.Road, along).Position), stretch.Road, along));
            }
        }
    }

    protected override void OnFrame()
    {
        if (TutorialGameManager.SingletonNullable is not { IsResetting: false } level)
        {
            return;
        }

        bool isOutside = !IsNear(Vectors.OnMap(level.Player.position));
        if (isOutside != _isOutside)
        {
            _isOutside = isOutside;
            if (isOutside)
            {
                Core.Event.Invoke(new TutorialMessage(enterName));
            }
        }
    }

    private bool IsNear(Vector2 car)
    {
        // SPEED: a few hundred distances a frame, and no list of candidates to keep.
        foreach ((Vector2 point, _, _) in _places)
        {
            if (Vector2.DistanceSquared(point, car) < Reach * Reach)
            {
                return true;
            }
        }

        return false;
    }
}
