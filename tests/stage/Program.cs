using System.Diagnostics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Stage;

// Shows one scene or template by name, alone, and can save a picture of it.
StageOptions options;
try
{
    options = StageOptions.Read(args);
}
catch (Exception error) when (error is ArgumentException or FormatException)
{
    Console.Error.WriteLine(error.Message);
    return 2;
}

foreach (Type type in typeof(StageScene).Assembly.GetTypes().Where(static t => t.IsSubclassOf(typeof(StageScene)) && !t.IsAbstract))
{
    SceneSources.Register(type.Name.ToLowerInvariant(), () => ((StageScene)Activator.CreateInstance(type)!).Build());
}

string name = SceneSources.Exists(options.Name.ToLowerInvariant()) ? options.Name.ToLowerInvariant() : options.Name;
if (!SceneSources.Exists(name) && !Assets.Exists(name))
{
    Console.Error.WriteLine($"Usage: stage NAME [--shot out.png] [--frames n] [--size 1280x720] [--keys \"w@0-100 space@60\"]\nScenes: {string.Join(", ", SceneSources.Names)}, or the location of a template.");
    return 2;
}

if (options.Frames > 0 && OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "")
{
    return RunOnVirtualScreen();
}

LogConsole.Open();
int errors = 0;
Log.Written += (level, _, _) => errors += level >= LogLevel.Error ? 1 : 0;
Keys.ReadScript(options.KeyScript);
if (!Window.Open($"Stage: {name}", options.Width, options.Height))
{
    return 1;
}

DebugDraw.Install();
StageCamera.Install();
SceneLoad load = Scenes.Load(name);
FrameLoop.RunUntil(() => load.IsDone, 100, 0);
for (Keys.Frame = 0; !Window.IsCloseRequested && (options.Frames == 0 || Keys.Frame < options.Frames); Keys.Frame++)
{
    if (options.Frames == 0)
    {
        FrameLoop.RunFrame();
        continue;
    }

    // Counted frames have a fixed length, so that the same call gives the same picture.
    if (Keys.Frame == options.Frames - 1 && options.Shot is not null)
    {
        Window.SavePicture(options.Shot);
    }

    FrameLoop.RunFrame(0.02);
}

Window.Close();
return errors == 0 ? 0 : 1;

int RunOnVirtualScreen()
{
    ProcessStartInfo start = new("xvfb-run", ["-a", "-s", $"-screen 0 {options.Width}x{options.Height}x24", Environment.ProcessPath!]);
    if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet")
    {
        start.ArgumentList.Add(typeof(StageScene).Assembly.Location);
    }

    foreach (string argument in args)
    {
        start.ArgumentList.Add(argument);
    }

    using Process inner = Process.Start(start)!;
    inner.WaitForExit();
    return inner.ExitCode;
}
