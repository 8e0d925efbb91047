using System.Runtime.InteropServices;

namespace Tovan.LocalServer;

/// <summary>Lets go of the game that started this program, and of its terminal: neither must take the servers along, nor wait for them.</summary>
internal static class OwnSession
{
    private const int ReadAndWrite = 2;

    public static void Begin()
    {
        if (OperatingSystem.IsWindows())
        {
            return; // Started without a console, it has nothing in common with the game.
        }

        setsid();
        int nowhere = open("/dev/null", ReadAndWrite);
        for (int stream = 0; stream <= 2; stream++)
        {
            dup2(nowhere, stream);
        }
    }

    [DllImport("libc")]
    private static extern int setsid();

    [DllImport("libc", CharSet = CharSet.Ansi)]
    private static extern int open(string path, int flags);

    [DllImport("libc")]
    private static extern int dup2(int from, int to);
}
