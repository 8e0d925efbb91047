using Tovan.Engine.Maths;
using Tovan.LocalServer;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Key = Tovan.Engine.Key;
using Quaternion = System.Numerics.Quaternion;
using Vector2 = System.Numerics.Vector2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>All that a track offers, once and by the player's own keys. With SHOTS=folder there is a picture of each.</summary>
/// <remarks>Takes more than a minute, so it is run by hand: <c>-method "*Everything_that_a_track*" -explicit on</c>.</remarks>
public sealed class TrackTests(ITestOutputHelper output) : FreshWorld
{
    private readonly LogLines _log = new();
    private TwoGames _two = null!;

    private static PlayerModelData Self => DataUtils.MyData!;

    private static CarController Car => Self.CarController()!;

    private Driver Driver => _two.Match.Get(_two.Uid);

    [Fact(Explicit = true)]
    public void Everything_that_a_track_offers_can_be_had()
    {
        using TwoGames two = _two = new TwoGames();
        two.StartRace();
        two.Person.IsIdle = true;
        Nitro();
        Smash();
        PackInPassing();
        Airdrop();
        Shop();
        Storm();
        Watch();
        output.WriteLine(string.Join('\n', _log.Errors.Select(static text => string.Join('\n', text.Split('\n').Take(7))).Distinct().Take(20)));
    }

    public override void Dispose()
    {
        base.Dispose();
        _log.Dispose();
    }

    private void Nitro()
    {
        Launch(Runway.From, Runway.To, 0, 70);
        _two.Person.IsIdle = false;
        _two.Person.Course = new Course(Runway.From, Runway.To, 300);
        _two.Run(1);
        float before = Car.SpeedInHour;
        _two.Press(Key.Z);
        _two.RunUntil(static () => Car.GetComponent<N2Acceleration>()!.IsOn, 2, "nitro");
        Shoot("nitro");
        _two.Run(0.7);
        Shoot("nitro");
        _two.Run(1);
        output.WriteLine($"nitro: from {before:0} to {Car.SpeedInHour:0} km/h");
        _two.Person.IsIdle = true;
    }

    private void Smash()
    {
        GamePlay.Common.AOI.Zone zone = PlayManager.Ins!.NeutralZone!;
        int thing = zone.EntityIds.Where(static id => id != 0).MinBy(id => Distance(zone[id]!.X, zone[id]!.Z));
        int gold = Self.Gold;
        Launch(new Vector3(zone[thing]!.X, 0, zone[thing]!.Z), null, 40, 70);
        _two.RunUntil(() => DataUtils.neutralData!.States![thing - 1], 5, "the thing to break");
        Shoot("smash");
        _two.Run(0.4);
        Shoot("smash");
        _two.Run(1);
        Assert.True(Self.Gold > gold);
    }

    private void PackInPassing()
    {
        int point = Nearest(_two.Match.Shared.CarPackStateList.Where(static entry => entry % 100 > 0).Select(static entry => entry / 100));
        int car = Self.CarId;
        Launch(_two.Match.Field.Packs[point], null, 60, 150);
        _two.RunUntil(static () => IsOffered("BtnPickCarPack"), 4, "the offer of a car");
        output.WriteLine($"pack at {Car.SpeedInHour:0} km/h");
        Shoot("pack");
        _two.Press(Key.G);
        _two.RunUntil(() => Self.CarId != car, 2, "the car of the pack");
        _two.Run(0.5);
        Shoot("pack");
        _two.Run(2);
    }

    private void Airdrop()
    {
        _two.Change(() => _two.Match.Supply.Announce(_two.Match.NowMs + 14_000, 6));
        _two.Run(0.5);
        AirdropInfo drop = _two.Match.Shared.Airdrop[^1];
        Launch(new Vector3((float)drop.Pos.X, 0, (float)drop.Pos.Z), null, 30, 0);
        _two.Run(6);
        Shoot("airdrop");
        _two.Run(4);
        Shoot("airdrop");
        int car = Self.CarId;
        _two.RunUntil(static () => IsOffered("BtnPickCarPack"), 10, "the airdrop");
        Shoot("airdrop");
        _two.Press(Key.G);
        _two.RunUntil(() => Self.CarId != car, 2, "the car of the airdrop");
        _two.Run(0.7);
        Shoot("airdrop");
        _two.Run(2);
    }

    private void Shop()
    {
        _two.Change(() => Driver.Own.Gold = 9000);
        Vector3 shop = _two.Match.Field.Shops.MinBy(place => Distance(place.X, place.Z));
        Launch(shop, null, 14, 0);
        _two.RunUntil(static () => IsOffered("BtnShopOpen"), 5, "the shop");
        Shoot("shop");
        _two.Press(Key.B);
        _two.RunUntil(static () => WholeGame.IsOpen(PanelName.GameShopPanel), 3, "the counter");
        int level = Driver.Seat.MaxCarLevel;
        for (int tries = 0; tries < 12 && Driver.Seat.MaxCarLevel == level; tries++)
        {
            _two.Press(Key.Enter);
            _two.Run(1.3);
        }

        Shoot("shop");
        _two.Run(0.3);
        Assert.True(Driver.Seat.MaxCarLevel > level);
        int car = Self.CarId;
        for (Key key = Key.One; key <= Key.Three && Self.CarId == car; key++)
        {
            _two.Press(key);
            _two.Run(0.6);
        }

        Assert.NotEqual(car, (int)Self.CarId);
        _two.Press(Key.Escape);
        _two.Run(1);
        Shoot("shop");
        _two.Run(0.3);
    }

    private void Storm()
    {
        DeadZoneInfoModelData storm = DataUtils.circleData!;
        Vector3 centre = storm.CurPos;
        Vector3 outside = centre + (Vectors.Normalise(Vectors.Flat(new Vector3(-1920, 0, 640) - centre)) * (storm.CurRadius + 120));
        Launch(outside, centre, 0, 0);
        Shoot("storm");
        _two.RunUntil(static () => Self.Hp >= 6, 10, "the storm to hurt");
        Shoot("storm");
        _two.Run(0.5);
    }

    /// <summary>Who is out sees his result, and then how the other human drives.</summary>
    private void Watch()
    {
        _two.Person.Leaves = false;
        Vector3 place = _two.GuestsCar.Place;
        _two.Guest.Order = _two.Guest.Order with { Course = new Course(place, place + new Vector3(400, 0, 0), 70) };
        _two.Change(() => _two.Match.PutOut(Driver));
        _two.Run(1);
        Shoot("out");
        _two.RunUntil(static () => WholeGame.IsOpen(PanelName.GameResultPanel), 10, "the result");
        _two.Run(2);
        _two.Press(Key.V);
        _two.RunUntil(() => CarManager.Instance!.Watching.CurWatchUid == _two.Guest.Uid, 3, "the view of the other");
        _two.Run(2.5);
        Shoot("watch");
    }

    /// <summary>Puts the car before a place, or on the way to another, and lets it go with some speed.</summary>
    private void Launch(Vector3 place, Vector3? towards, float before, float kmh)
    {
        Vector3 way = towards is { } to ? Vectors.Normalise(Vectors.Flat(to - place)) : FlattestWay(place);
        _two.Put(_two.Uid, place - (way * before), place + way);
        _two.Run(1.6);
        if (kmh > 0)
        {
            Car.RB.Velocity = (Car.Transform.Forward with { Y = 0 }) * (kmh / 3.6f);
        }
    }

    private static Vector3 FlattestWay(Vector3 place) => Enumerable.Range(0, 16)
        .Select(static i => Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.Tau / 16)))
        .MinBy(way => Enumerable.Range(-7, 12).Sum(i => Math.Abs(Height(place + (way * i * 10)) - Height(place + (way * (i + 1) * 10)))));

    private static float Height(Vector3 place) => World.WorldLand.Land.SurfaceAt(place.X, place.Z);

    private static bool IsOffered(string button) =>
        WholeGame.Part<Engine.Interface.Button>(PanelName.GameInputControllerPanel, button) is { } found && found.SceneObject.ActiveInHierarchy;

    private static float Distance(float x, float z) => new Vector2(x - Car.Transform.Position.X, z - Car.Transform.Position.Z).Length();

    private int Nearest(IEnumerable<int> packs) => packs.MinBy(point => Distance(_two.Match.Field.Packs[point].X, _two.Match.Field.Packs[point].Z));

    private void Shoot(string name)
    {
        _two.Pictures?.Want(name);
        _two.Run(0.06);
    }
}
