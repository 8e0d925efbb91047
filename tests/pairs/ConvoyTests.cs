using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.GamePlay;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>A convoy of two players, each in a game of his own.</summary>
public sealed class ConvoyTests(ITestOutputHelper output) : FreshWorld
{
    private static FormationRole Role => ((IFormationView)DataUtils.MyData!.GetView()!).Role;

    [Fact]
    public void Both_see_the_follower_close_behind_until_the_leader_vanishes()
    {
        using TwoGames two = new(room: RoamGame.WaitingRoom);
        two.PressStart();
        two.RunUntil(() => two.OwnCar.IsDrivenHere && two.GuestsCar.IsDrivenHere, 60, "both cars");
        two.Run(4);
        two.Person.IsIdle = true;
        two.Put(two.Uid, Runway.From, Runway.To);
        two.Put(two.Guest.Uid, Runway.From + new Vector3(25, 0, 0), Runway.To);
        two.Run(2);
        two.RunUntil(static () => WholeGame.TryPress(PanelName.GameInputControllerPanel, "BtnFollow"), 5, "somebody to follow");
        two.RunUntil(static () => Role == FormationRole.Teammate, 2, "the convoy");
        two.Guest.Order = two.Guest.Order with { Course = new Course(Runway.From, Runway.To, 50) };
        two.Run(4);
        (float farthest, float nearest, float here) = (0, float.MaxValue, 0);
        two.Run(4, () =>
        {
            float gap = Vector3.Distance(two.GuestsCar.Place, two.Guest.Car(two.Uid).Place);
            (farthest, nearest) = (Math.Max(farthest, gap), Math.Min(nearest, gap));
            here = Math.Max(here, Vector3.Distance(two.OwnCar.Place, two.Car(two.Guest.Uid).Place));
        });
        output.WriteLine($"{two.GuestsCar.Kmh:0} km/h; the leader sees him {nearest:0.0} to {farthest:0.0} m behind, the follower the leader {here:0.0} m ahead at most");
        Assert.InRange(two.GuestsCar.Kmh, 30, 70);
        Assert.InRange(nearest, 9, 26);
        Assert.InRange(farthest, 9, 26);
        Assert.InRange(here, 10, 16);

        two.Guest.Kill();
        two.RunUntil(static () => Role == FormationRole.None, 5, "his own wheel");
    }
}
