using QaviFramework;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.World;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Two people against each other in a ranked match, each in a game of his own: both games tell the same story, each from its side.</summary>
public sealed class RivalsTests : FreshWorld
{
    private const string Player = "Dune Fox";
    private const string Rival = "Night Owl";

    [Fact]
    public void Two_players_duel_each_other_and_race_for_the_win()
    {
        using TwoGames two = new();
        two.Person.Leaves = false;
        two.Guest.Order = new Order { Stays = true };
        two.StartRace();
        two.Run(3);
        two.Person.IsIdle = true;
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, two.OwnCar.Turn);
        two.Put(two.Guest.Uid, OnGround(two.OwnCar.Place + (ahead * 25)), two.OwnCar.Place + (ahead * 100));
        two.RunUntil(() => Duel?.ContainsUid(two.Guest.Uid) == true, 20, "a duel between both");
        two.Run(1);
        Assert.Equal($"{Player} {Rival}", Banner());
        Assert.Equal($"{Rival} {Player}", two.Guest.Ask(Banner));
        two.RunUntil(static () => Duel?.state == (int)PkState.PkStateRunning, 5, "the race");
        two.Run(0.5);
        Vector3 goal = Duel!.GetTargetPos();
        Assert.Equal(Goal(), two.Guest.Ask(Goal));

        DriveTo(two, goal, ownMetres: 90, guestsMetres: 200);
        two.RunUntil(static () => Victory() != "", 30, "his win");
        two.RunUntil(() => two.Guest.Ask(Defeat) != "", 2, "the other's defeat");
        Assert.Equal((Rival, $"Beaten by {Player}"), (Victory(), two.Guest.Ask(Defeat)));

        two.Change(two.Match.SkipToFinal);
        two.RunUntil(() => Announced() != "", 10, "the call before the last race");
        double left = (DataUtils.finalDuelData!.RunningTimeMs - TimeUtil.GetServerTimestamp()) / 1000.0;
        Assert.InRange(double.Parse(Announced().Split(' ')[0]), left - 1, left + 1);
        two.RunUntil(static () => DataUtils.finalDuelData!.State == (int)FinalState.FinalStateRunning, 20, "the last race");
        DriveTo(two, DataUtils.finalDuelData!.GetTargetPos(), ownMetres: 200, guestsMetres: 90);
        two.RunUntil(() => Place() != "" && two.Guest.Ask(Place) != "", 60, "both results");
        Assert.Equal(("2", "1"), (Place(), two.Guest.Ask(Place)));
    }

    private static IPkData? Duel => DataUtils.duelInfos.FirstOrDefault(static duel => duel.ContainsUid(DataUtils.MyData!.Uid));

    private static GameHUDPanel? Display => PanelMgr.Inst.GetPanel<GameHUDPanel>();

    private static string Banner(string _ = "") => $"{Say(Display?.LeftPlayer)} {Say(Display?.RightPlayer)}";

    private static string Victory(string _ = "") => Say(Display?.BeatenPlayer);

    private static string Defeat(string _ = "") => Say(Display?.TextBeatenBy);

    private static string Goal(string _ = "") => Duel!.GetTargetPos().ToString();

    private static string Place(string _ = "") => WholeGame.Part<Text>(PanelName.GameResultPanel, "RankNum1")?.Value ?? "";

    private static string Announced()
    {
        const string Call = "The last race starts in ";
        return SceneObject.FindComponents<Text>().FirstOrDefault(static text => text.Value.StartsWith(Call, StringComparison.Ordinal))?.Value[Call.Length..] ?? "";
    }

    /// <summary>Nothing while it is not shown.</summary>
    private static string Say(Text? text) => text is { SceneObject.ActiveInHierarchy: true } ? text.Value : "";

    /// <summary>Both are put on a straight way to a goal, and the nearer one will win.</summary>
    private static void DriveTo(TwoGames two, Vector3 goal, float ownMetres, float guestsMetres)
    {
        Vector3 way = Vectors.Normalise(Vectors.Flat(two.OwnCar.Place - goal));
        (Vector3 own, Vector3 guests) = (OnGround(goal + (way * ownMetres)), OnGround(goal + (way * guestsMetres)));
        two.Put(two.Uid, own, goal);
        two.Put(two.Guest.Uid, guests, goal);
        two.Run(1.5);
        (two.Person.IsIdle, two.Person.Course) = (false, new Course(own, goal, 90));
        two.Guest.Order = two.Guest.Order with { Course = new Course(guests, goal, 60) };
    }

    private static Vector3 OnGround(Vector3 place) => place with { Y = WorldLand.Land.SurfaceAt(place.X, place.Z) + 0.6f };
}
