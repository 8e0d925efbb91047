using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Sound;
using Tovan.Network.Configs;
using Tovan.Stage;

// Shows one scene or template by name, alone, and can save a picture of it.
StageFolder.Make();
LogConsole.Open();
foreach (Type type in typeof(StageScene).Assembly.GetTypes().Where(static t => t.IsSubclassOf(typeof(StageScene)) && !t.IsAbstract))
{
    SceneSources.Register(type.Name.ToLowerInvariant(), () => ((StageScene)Activator.CreateInstance(type)!).Build());
}

string name;
string? language = null;
RunOptions options;
try
{
    // A film turns the frames itself.
    options = RunOptions.Read(Film.Wanted.Length > 0 ? [.. args, "--frames", "1"] : args);
    language = Take("--language");
    if (Take("--keys") is { } script)
    {
        Keys.ReadScript(script);
    }

    if (Take("--shots") is { } shots)
    {
        Shots.Read(shots);
    }

    string wanted = options.Others is [var only] ? only : throw new FormatException("Which scene?");
    name = SceneSources.Exists(wanted.ToLowerInvariant()) ? wanted.ToLowerInvariant() : wanted;
    if (!SceneSources.Exists(name) && !Assets.Exists(name) && !BareScreens.Exists(name))
    {
        throw new FormatException($"There is no scene, screen or template '{name}'.");
    }
}
catch (FormatException error)
{
    Console.Error.WriteLine($"""
        {error.Message}
        Usage: stage NAME [--shot out.png] [--frames n] [--shots "40:a.png 60:b.png"] [--size 1280x720] [--keys "w@0-100 space@60"] [--language ar]
        Scenes: {string.Join(", ", SceneSources.Names)}, the name of any screen such as HallPanel, or the location of a template.
        """);
    return 2;
}

if (Film.IsBlind)
{
    // Nothing is drawn: no screen is needed, and others on the machine keep theirs.
    Begin();
    return 0;
}

return options.Run($"Stage: {name}", Begin, static frame =>
{
    Shots.Take(frame);
    Keys.Play(frame);
});

string? Take(string option)
{
    int at = options.Others.IndexOf(option);
    if (at < 0)
    {
        return null;
    }

    string value = options.Others.ElementAtOrDefault(at + 1) ?? throw new FormatException($"'{option}' needs a value.");
    options.Others.RemoveRange(at, 2);
    return value;
}

void Begin()
{
    if (options.Frames == 0)
    {
        SoundDevice.Open();
    }

    foreach (string table in (ReadOnlySpan<string>)["texts/game", "texts/start"])
    {
        LanguageSource texts = new();
        texts.Import(Assets.ReadText(table) ?? "");
        Localisation.AddSource(texts);
    }

    // Some screens tell where the game plays.
    ServerConfig.Init();
    Localisation.CurrentLanguageCode = language ?? App.LanguageCode;
    Input.Install();
    DebugDraw.Install();
    StageCamera.Install();
    if (BareScreens.Exists(name))
    {
        ScreenStand.Begin();

        // The interface has chosen one by itself.
        Localisation.CurrentLanguageCode = language ?? "en";
        ScreenStand.Open(name);
        return;
    }

    SceneLoad load = Scenes.Load(name);
    FrameLoop.RunUntil(() => load.IsDone, 100, 0);
    foreach (SceneObject part in Scenes.Active.Roots.Where(static r => r.Transform is RectTransform && !r.GetComponent<Canvas>()).ToArray())
    {
        // A screen or a piece of one, which elsewhere stands on a canvas.
        part.Transform.SetParent(new SceneObject("Canvas", typeof(Canvas)).Transform, keepWorldPose: false);
    }

    if (Film.Wanted.Length > 0)
    {
        Film.TakeWanted();
    }
}
