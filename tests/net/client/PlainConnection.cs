using System.Diagnostics;
using Tovan.Protocol;
using Tovan.Vantorra.Network;

namespace Tovan.Network.Tests;

/// <summary>A connection without services: nothing goes over it but what a test sends.</summary>
internal sealed class PlainConnection() : GameConnection(PushFrames.Match);

/// <summary>Plays the part of the frame loop. Waiting costs the connection no time, so that a busy machine causes no time-outs.</summary>
internal static class Pump
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(120);

    public static void Until(this GameConnection connection, Func<bool> holds, string what)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!holds())
        {
            Assert.True(watch.Elapsed < s_patience, $"Waited in vain for: {what}");
            connection.Update(0);
            Thread.Sleep(1);
        }
    }

    public static void Open(this GameConnection connection, TestPeer peer)
    {
        connection.Connect("127.0.0.1", peer.Port);
        connection.Until(connection.IsConnected, "an open connection");
    }

    /// <summary>Lets the delay before the next attempt pass as often as it takes.</summary>
    public static void Reopen(this GameConnection connection)
    {
        connection.Until(() =>
        {
            connection.Update(connection.IsConnected() ? 0 : 5);
            return connection.IsConnected();
        }, "a connection that is open again");
    }
}
