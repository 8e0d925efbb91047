using System.Diagnostics;
using System.Numerics;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.PerformanceMoniter;

namespace Tovan.Bench;

/// <summary>How long frames become while a thousand objects are loaded and made, at the frame rates that players have.</summary>
/// <remarks>No mean tells whether a game stutters, so this runs whole frames in real time and shows the longest.</remarks>
internal static class LoadingFrames
{
    private const int Objects = 1000;
    private const int Runs = 5;

    private sealed record Result(double LongestFrameMs, double CollectingMs, double Seconds, double LongestWaitMs);

    public static void Run()
    {
        DirectoryInfo content = Directory.CreateTempSubdirectory("vantorra-loading");
        for (int i = 0; i < Objects; i++)
        {
            File.WriteAllText(Path.Combine(content.FullName, $"Thing{i}.xml"), Thing(i));
        }

        try
        {
            Measure(content, Objects, 60, 0.4);
            Console.WriteLine("frames/s  kinds  logic  longest frame  of it collecting  a frame's time  all there after  longest wait for the next");
            foreach (int frameRate in (int[])[30, 60, 144])
            {
                // In a streamed world the same rocks and trees stand everywhere; the last case reads a file for each object.
                foreach ((int kinds, double logicShare) in ((int, double)[])[(100, 0.4), (100, 1.1), (Objects, 0.4)])
                {
                    // Other programs only ever add to a frame, so the best of some runs is ours.
                    Result best = Enumerable.Range(0, Runs).Select(_ => Measure(content, kinds, frameRate, logicShare)).MinBy(static run => run.LongestFrameMs)!;
                    Console.WriteLine(
                        $"{frameRate,8}  {kinds,5}  {logicShare,5:0%}  {best.LongestFrameMs,10:0.0} ms  {best.CollectingMs,13:0.0} ms  {1000.0 / frameRate,11:0.0} ms  {best.Seconds,13:0.00} s  {best.LongestWaitMs,22:0} ms");
                }
            }

            Console.WriteLine($"All in one frame, without the loader: {AtOnce(content):0} ms");
        }
        finally
        {
            content.Delete(recursive: true);
        }
    }

    private static string Thing(int number) => $"""
        <template name="Thing{number}">
          <object name="Trunk" at="0 1 0"><BoxCollider size="1 2 1" /></object>
          <object name="Crown" at="0 3 0" scale="1.5"><BoxCollider size="2 2 2" /><object name="Nest" /></object>
          <object name="Root" turn="0 {number % 360} 0">{string.Concat(Enumerable.Repeat("<object name=\"Stone\"><object name=\"Moss\" /></object>", 4))}</object>
        </template>
        """;

    /// <param name="logicShare">The part of each frame that the rest of the game takes; above 1 the game is too slow as it is.</param>
    private static Result Measure(DirectoryInfo content, int kinds, int frameRate, double logicShare)
    {
        PerformanceManager loader = Start(content);
        Window.TargetFrameRate = frameRate;
        Assets.TimeSliceMs = 500 / frameRate; // as after a loading screen
        double sliceMs = 1000.0 / frameRate;
        Kernel.TimeMachine.RegisterUpdate(_ => Spin(sliceMs * logicShare));

        int arrived = 0;
        double lastArrival = 0;
        double longestWait = 0;
        Stopwatch all = Stopwatch.StartNew();
        for (int i = 0; i < Objects; i++)
        {
            Vector3 place = new(i % 32 * 8, 0, i / 32 * 8);
            loader.InstantiateWithCallback($"Thing{i % kinds}", place, Quaternion.Identity, null, _ => Arrive(), category: (uint)(i % 4));
        }

        double longestFrame = 0;
        double collecting = 0;
        while (arrived < Objects)
        {
            TimeSpan pausedBefore = GC.GetTotalPauseDuration();
            long start = Stopwatch.GetTimestamp();
            FrameLoop.RunFrame();
            double took = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (took > longestFrame)
            {
                longestFrame = took;
                collecting = (GC.GetTotalPauseDuration() - pausedBefore).TotalMilliseconds;
            }

            Spin(sliceMs - took);
        }

        return new Result(longestFrame, collecting, all.Elapsed.TotalSeconds, longestWait);

        void Arrive()
        {
            arrived++;
            double now = all.Elapsed.TotalMilliseconds;
            longestWait = Math.Max(longestWait, now - lastArrival);
            lastArrival = now;
        }
    }

    private static double AtOnce(DirectoryInfo content)
    {
        Start(content);
        Stopwatch watch = Stopwatch.StartNew();
        for (int i = 0; i < Objects; i++)
        {
            SceneObject.Instantiate(Assets.Load<SceneObject>($"Thing{i}")!);
        }

        return watch.Elapsed.TotalMilliseconds;
    }

    private static PerformanceManager Start(DirectoryInfo content)
    {
        Kernel.Inst.Close();
        FrameLoop.Reset();
        Assets.UseFolder(content.FullName);
        AssetsManager assets = new();
        PerformanceManager loader = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(loader);
        assets.SetDefaultPackage("DefaultPackage");
        Kernel.Inst.RunAsync().Forget();
        FrameLoop.RunUntil(static () => Kernel.Inst.IsRunning);
        GC.Collect();
        return loader;
    }

    private static void Spin(double milliseconds)
    {
        long start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds)
        {
            Thread.SpinWait(20);
        }
    }
}
