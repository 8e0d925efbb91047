using Tovan.Engine;
using Tovan.LocalServer;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using GameState = Tovan.Vantorra.GamePlay.GameState;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>Two players in one match, each with a game of his own. The first one's process has the servers, too.</summary>
internal sealed class TwoGames : IDisposable
{
    public const int FramesPerSecond = 60;

    /// <param name="room">The waiting room of the mode that both choose; 0 for what newcomers are offered.</param>
    public TwoGames(int seed = 1, int room = 0)
    {
        Game = new WholeGame(seed, framesPerSecond: FramesPerSecond);
        Choose(room);
        Pictures = Pictures.Take(Person, () => Game.Seconds);

        // Who signs in first has the lower number, and much depends on numbers.
        while (!Person.IsInHall)
        {
            Assert.True(Game.Seconds < 60, "The first game does not reach the hall.");
            RunFrame(Game, Person, Game.Tick());
        }

        Guest = new Guest(Game, room);
    }

    public WholeGame Game { get; }

    public Person Person { get; } = new() { Starts = false };

    public Guest Guest { get; }

    /// <summary>Of this process, when they are asked for.</summary>
    public Pictures? Pictures { get; }

    public Battle Match => (Battle)Game.Servers.World.Matches.Values.Single();

    /// <summary>What this process shows.</summary>
    public CarSeen[] Cars { get; private set; } = [];

    public int Uid => DataUtils.MyData?.Uid ?? 0;

    public CarSeen OwnCar => Car(Uid);

    /// <summary>As he sees it.</summary>
    public CarSeen GuestsCar => Guest.Car(Guest.Uid);

    public CarSeen Car(int uid) => Array.Find(Cars, car => car.Uid == uid);

    /// <summary>Both press start in the same moment, and the race begins.</summary>
    public void StartRace()
    {
        PressStart();
        RunUntil(() => Guest.State == (int)GameState.Running && DataUtils.currentGameState == (int)GameState.Running, 120, "the race");
    }

    public void PressStart()
    {
        RunUntil(() => Person.IsInHall && Guest.IsInHall, 60, "both to be in the hall");
        Person.Starts = true;
        Guest.Order = Guest.Order with { Starts = true };
    }

    /// <summary>For what no player could bring about.</summary>
    public void Change(Action change) => Game.Change(change);

    public void Put(int uid, Vector3 place, Vector3 towards) => Game.Put(uid, place, towards);

    /// <summary>What both see in this moment, where pictures are wanted.</summary>
    public void Look(string name)
    {
        Pictures?.Want(name);
        Guest.Look(name);
        Run(0.06);
    }

    /// <summary>A short press.</summary>
    public void Press(Key key)
    {
        Input.Feed.Press(key);
        Run(0.05);
        Input.Feed.Release(key);
        Run(0.05);
    }

    public void Run(double seconds, Action? afterFrame = null)
    {
        for (double end = Game.Seconds + seconds; Game.Seconds < end;)
        {
            RunFrame();
            afterFrame?.Invoke();
        }
    }

    public void RunUntil(Func<bool> holds, double atMostSeconds, string what)
    {
        double end = Game.Seconds + atMostSeconds;
        while (!holds())
        {
            if (Game.Seconds >= end)
            {
                Assert.Fail($"Waited {atMostSeconds} s in vain for {what}. He is in state {Guest.State}. {Guest.LastLines}");
            }

            RunFrame();
        }
    }

    public void Dispose()
    {
        Guest.Dispose();
        Pictures?.Dispose();
        Game.Dispose();
    }

    public static void Choose(int room)
    {
        if (room > 0)
        {
            Kernel.LocalSave.SetInt(SettingsKey.SelectedGameMode, room);
        }
    }

    /// <summary>One frame of one game, as either process runs it.</summary>
    public static void RunFrame(WholeGame game, Person person, bool isStep) => WholeGame.RunFrame(isStep, isAlone: false, play: () =>
    {
        person.Play(game.Seconds);
        WholeGame.TryPress(PanelName.GameFreeRoamSelectCarPanel, "BtnContinue");
    });

    private void RunFrame()
    {
        bool isStep = Game.Tick();
        Guest.BeginFrame(isStep);
        Pictures?.BeforeFrame(Game.Seconds);
        RunFrame(Game, Person, isStep);
        Cars = CarSeen.All();
        Guest.EndFrame();
    }
}
