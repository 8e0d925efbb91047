using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay.Common.AOI;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Somebody alone in free roam, who drives to whatever he sees and has not seen yet.</summary>
internal sealed class Wanderer
{
    /// <summary>Metres from which a game's light calls, and from which money does.</summary>
    private const float GameRange = 700;
    private const float MoneyRange = 200;

    /// <summary>Degrees to either side that count as before him.</summary>
    private const float HalfView = 50;

    private const float ArrivedWithin = 9;
    private const double Patience = 40;

    private readonly List<(string Name, Vector3 Place)> _games = [];
    private readonly HashSet<int> _givenUp = [];
    private (string Name, Vector3 Place, int Id) _aim;
    private double _aimedAt;
    private Vector3 _was;
    private double _wasThereAt;

    public Wanderer()
    {
        Add<SimpleBowlingField>();
        Add<SimpleFootballField>();
        Add<CarParkingField>();
        Add<GreatCircleTrigger>();
        Add<LeapCheckPoint>();
        Add<TeleportItem>();
        _games.AddRange(SceneObject.FindComponents<RacewayActionPoint>().Take(1).Select(static one => ("Raceway", one.Transform.Position)));

        void Add<T>() where T : Component => _games.AddRange(SceneObject.FindComponents<T>().Select(static one => (typeof(T).Name, one.Transform.Position)));
    }

    /// <summary>What he went for, with the time.</summary>
    public List<string> Diary { get; } = [];

    public Vector3 Aim => _aim.Place;

    /// <summary>He does not get away from here by himself.</summary>
    public bool IsStuck { get; private set; }

    /// <summary>How much there is to do before him, near enough to see it.</summary>
    public static int CountAhead(IEnumerable<Vector3> things, Transform car, float range)
    {
        int count = 0;
        foreach (Vector3 thing in things)
        {
            Vector3 way = Vectors.Flat(car.InverseTransformPoint(thing));
            count += way.Length() < range && MathF.Abs(MathF.Atan2(way.X, way.Z) * MathEx.RadiansToDegrees) < HalfView ? 1 : 0;
        }

        return count;
    }

    public int CountAhead(Transform car) => CountAhead(_games.Select(static game => game.Place), car, GameRange) + CountAhead(Money().Select(static money => money.Place), car, MoneyRange);

    /// <summary>Chooses anew when he is there, or when it takes too long.</summary>
    public void Look(Transform car, double seconds)
    {
        const float sameSpot = 10;
        const double longest = 9;
        if (Vector3.Distance(car.Position, _was) > sameSpot)
        {
            (_was, _wasThereAt) = (car.Position, seconds);
        }

        IsStuck = seconds - _wasThereAt > longest;
        if (IsStuck)
        {
            // Put back, he needs time to drive off, and had better go elsewhere.
            _wasThereAt = seconds;
            _aimedAt = double.MinValue;
        }

        bool isThere = _aim.Id > 0 ? PlayManager.Ins!.RewardItemZone![_aim.Id] is null : Vectors.Flat(_aim.Place - car.Position).Length() < ArrivedWithin;
        if (_aim.Name is not null && !isThere && seconds - _aimedAt < Patience)
        {
            return;
        }

        if (_aim.Name is not null && !isThere)
        {
            _givenUp.Add(_aim.Id);
            Diary.Add($"{seconds:0} gave up {_aim.Name}");
        }

        _aimedAt = seconds;
        if (_aim.Id == 0)
        {
            _games.RemoveAll(game => game.Place == _aim.Place);
        }

        // Money lies on the way to everything else.
        (string Name, Vector3 Place, int Id)[] money = [.. Money().Where(one => !_givenUp.Contains(one.Id) && Vector3.Distance(one.Place, car.Position) < MoneyRange / 2)];
        if (money.Length > 0)
        {
            _aim = money.MinBy(one => Cost(car, one.Place));
        }
        else if (_games.Count > 0)
        {
            (string name, Vector3 place) = _games.MinBy(game => Cost(car, game.Place));
            _aim = (name, place, 0);
            Diary.Add($"{seconds:0} to {name}, {Vector3.Distance(place, car.Position):0} m");
        }
    }

    /// <summary>Turning round is a nuisance.</summary>
    private static float Cost(Transform car, Vector3 place) =>
        Vector3.Distance(car.Position, place) * (Vector3.Dot(car.Forward, Vector3.Normalize(place - car.Position)) > 0.3f ? 1 : 2.5f);

    private static IEnumerable<(string Name, Vector3 Place, int Id)> Money()
    {
        Zone zone = PlayManager.Ins!.RewardItemZone!;

        // The player himself is in it, too.
        return zone.EntityIds.Where(static id => id != 0).Select(id => ("money", new Vector3(zone[id]!.X, 0, zone[id]!.Z), id));
    }
}
