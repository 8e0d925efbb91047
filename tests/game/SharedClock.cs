using System.Diagnostics;
using Tovan.Engine;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.Tests;

/// <summary>One clock for a game and its servers. Before it goes on, all that is under way between the game, its threads and the servers arrives: how busy the machine is changes nothing.</summary>
internal static class SharedClock
{
    /// <summary>Only what never ends takes that long.</summary>
    private const double PatienceSeconds = 120;

    /// <summary><see cref="Begun"/> when all was settled last.</summary>
    private static int s_settled;

    /// <summary>Neither a thread nor a server owes the game anything.</summary>
    public static bool IsSettled => BackgroundWork.IsDone && !Lines.Any(static line => line.IsWaiting);

    private static IEnumerable<GameConnection> Lines =>
        new GameConnection?[] { Kernel.Inst.GetModule<ILogicNetwork>()?.GetGameCenterConnection(), GameLogicConnection.Inst }.OfType<GameConnection>();

    /// <summary>Grows with whatever the game asks of the servers or has done on other threads.</summary>
    private static int Begun => BackgroundWork.Begun + Lines.Sum(static line => line.LastRequest);

    public static void Settle()
    {
        Stopwatch watch = Stopwatch.StartNew();
        GameConnection[] lines = [.. Lines];
        foreach (GameConnection line in lines.Where(static line => line.IsConnected()))
        {
            // Answered after all that was sent before, in either direction.
            line.Ask(SessionOperations.Heartbeat, new(), static _ => { });
        }

        s_settled = Begun;
        while (!BackgroundWork.IsDone || lines.Any(static line => line.IsWaiting))
        {
            if (watch.Elapsed.TotalSeconds > PatienceSeconds)
            {
                Assert.Fail($"Something never ends: on other threads {!BackgroundWork.IsDone}, {string.Join(", ", lines.Where(static line => line.IsWaiting).Select(static line => line.GetType().Name))}");
            }

            foreach (GameConnection line in lines)
            {
                line.Update(0);
            }

            Thread.Yield();
        }
    }

    /// <summary>Before the clock moves: what somebody has begun since the last frame belongs to the moment that ends.</summary>
    public static void SetUtc(long milliseconds)
    {
        SettleNews();
        Clock.SetUtc(milliseconds);
    }

    /// <param name="isAlone">No other game could make the servers speak.</param>
    public static void RunFrame(double seconds, bool isAlone = true)
    {
        FrameLoop.RunFrame(seconds);
        if (isAlone)
        {
            SettleNews();
        }
        else
        {
            Settle();
        }
    }

    /// <summary>SPEED: in most frames the game says nothing, and an answer takes as long as a frame.</summary>
    private static void SettleNews()
    {
        if (Begun != s_settled || Lines.Any(static line => line.IsWaiting))
        {
            Settle();
        }
    }
}
