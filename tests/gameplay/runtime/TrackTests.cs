using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.LocalServer;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Tests.Match;
using Tovan.Vantorra.LogicDefines.Consts;
using FinalState = VantorraV2.FinalState;

namespace Tovan.Vantorra.GamePlay.Tests;

/// <summary>What a real car meets on the track, with the real servers and land.</summary>
public sealed class TrackTests : FreshWorld
{
    [Fact]
    public void Things_pay_gold_and_packs_can_be_taken_until_the_last_race_is_announced()
    {
        using LogLines log = new();
        using PlayedGame game = new(withWorld: true);
        game.PressStart(100021);
        game.RunUntil(static () => DataUtils.currentGameState == (int)GameState.Running, 70, "the race");
        game.Run(1);
        CarController car = DataUtils.MyData!.CarController()!;

        // The camera looks where the car is put: onto the nearest thing. From there the server believes the hit, though it may hear of it before it hears how the car got there.
        (int thing, Vector3 place) = Nearest(PlayManager.Ins!.NeutralZone!, car);
        int gold = DataUtils.MyData.Gold;
        Put(car, place - new Vector3(0, 0, 15));
        game.Run(2.5);
        NeutralItem[] seen = SceneObject.FindComponents<NeutralItem>();
        Assert.Contains(seen, item => item.AoiId == thing);
        Put(car, place - new Vector3(0, 0, 1));
        game.RunUntil(() => DataUtils.neutralData!.States![thing - 1], 5, "the thing to break");
        game.Run(0.5);
        Assert.True(DataUtils.MyData.Gold > gold);
        Assert.DoesNotContain(SceneObject.FindComponents<NeutralItem>(), item => item.AoiId == thing);

        List<(bool, int, int, int)> offers = [];
        Kernel.Event.AddListener(EventName.ShowCarPackInteractUI, offers.Add);
        (int pack, place) = Nearest(PlayManager.Ins.CarPackZone!, car);
        Put(car, place - new Vector3(0, 0, 60));
        game.Run(2.5);
        Put(car, place - new Vector3(0, 0, 5));
        game.RunUntil(() => offers.Count > 0, 5, "the offer of a car");
        Assert.Equal((true, pack - 1), (offers[0].Item1, offers[0].Item3));

        // From then on the server gives nothing, so nothing may call anybody off the road.
        Assert.Contains(SceneObject.FindComponents<Waypoint>(), static mark => mark is { IsActiveAndEnabled: true, InteractItem: ShopItem });
        lock (game.Servers.World.Gate)
        {
            ((Battle)game.Servers.World.Matches.Values.Single()).SkipToFinal();
        }

        game.RunUntil(static () => DataUtils.finalDuelData?.State.Value == (int)FinalState.FinalStatePrepare, 5, "the announcement");
        game.Run(0.5);
        Assert.DoesNotContain(SceneObject.FindComponents<InteractItem>(), static item => item is not ShopItem);
        Assert.DoesNotContain(SceneObject.FindComponents<Waypoint>(), static mark => mark is { IsActiveAndEnabled: true, InteractItem: ShopItem });

        game.Leave();
        game.Run(1);
        Assert.Empty(SceneObject.FindComponents<InteractItem>(true));
        Assert.Empty(ScreenFeatures.All);
        Assert.True(log.Errors.Count == 0, string.Join("\n", log.Errors));
    }

    private static (int Id, Vector3 Place) Nearest(Common.AOI.Zone zone, CarController car)
    {
        int id = zone.EntityIds.Where(static id => id != 0).MinBy(id => Vector2.Distance(new(zone[id]!.X, zone[id]!.Z), new(car.Transform.Position.X, car.Transform.Position.Z)));
        return (id, new Vector3(zone[id]!.X, 0, zone[id]!.Z));
    }

    private static void Put(CarController car, Vector3 place)
    {
        place.Y = World.WorldLand.Land.SurfaceAt(place.X, place.Z) + 0.8f;
        car.RB.Velocity = default;
        car.UpdateTransform(place, Quaternion.Identity);
        Transform eye = Camera.Main!.Transform;
        eye.SetPose(place + new Vector3(0, 3, -8), Quaternion.Identity);
    }
}
