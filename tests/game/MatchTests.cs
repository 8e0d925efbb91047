using System.Diagnostics;
using Tovan.Engine;
using Tovan.Protocol;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.Tests;

/// <summary>A match as a player has it: land, cars, screens and sounds, only the window is missing.</summary>
public sealed class MatchTests(ITestOutputHelper output) : FreshWorld
{
    private const int LongFrameMs = 100;

    private readonly LogLines _log = new();

    [Fact]
    public void A_beginner_plays_his_first_match_from_the_hall_to_the_result_and_back()
    {
        using WholeGame game = new();
        Person person = new();
        using Pictures? pictures = Pictures.Take(person, () => game.Seconds);
        Stopwatch watch = Stopwatch.StartNew();
        try
        {
            RunUntil(game, person, pictures, () => person.Moments.Exists(static m => m.Name == PanelName.GameResultPanel) && person.IsInHall, 700, "the way back to the hall");
        }
        finally
        {
            output.WriteLine($"{watch.Elapsed.TotalSeconds:0} s\n{string.Join('\n', person.Moments.Select(static m => $"{m.Seconds,7:0.0} {m.Name}"))}");
            output.WriteLine(string.Join('\n', person.Notes));
            output.WriteLine(string.Join('\n', _log.Errors.Select(static text => string.Join('\n', text.Split('\n').Take(7))).Distinct().Take(40)));
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        _log.Dispose();
    }

    private static void RunUntil(WholeGame game, Person person, Pictures? pictures, Func<bool> holds, double atMostSeconds, string what)
    {
        double end = game.Seconds + atMostSeconds;
        while (!holds())
        {
            Assert.True(game.Seconds < end, $"Waited {atMostSeconds} s in vain for {what}.");
            if (game.Tick())
            {
                Settle();
            }

            person.Play(game.Seconds);
            pictures?.BeforeFrame(game.Seconds);
            Stopwatch frame = Stopwatch.StartNew();
            FrameLoop.RunFrame(WholeGame.FrameSeconds);
            if (frame.ElapsedMilliseconds > LongFrameMs)
            {
                person.Notes.Add($"{game.Seconds,7:0.0} a frame of {frame.ElapsedMilliseconds} ms");
            }

            if (PlayManager.Ins is null)
            {
                // Web calls take their time, however fast the clock runs.
                Thread.Sleep(1);
            }
        }
    }

    /// <summary>What the match server has sent is heard before its clock goes on.</summary>
    private static void Settle()
    {
        if (GameLogicConnection.Inst is not { } line || !line.IsConnected() || DataUtils.IsGameOver())
        {
            return;
        }

        bool isHeard = false;
        line.Ask(MatchOperations.ServerPing, new VantorraV2.ServerPingReq(), _ => isHeard = true);
        Stopwatch watch = Stopwatch.StartNew();
        while (!isHeard && line.IsConnected() && watch.Elapsed.TotalSeconds < 5)
        {
            FrameLoop.RunFrame(0);
            Thread.Yield();
        }
    }
}
