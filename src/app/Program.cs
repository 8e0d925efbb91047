using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Vantorra.App;

LogConsole.Open();
using LogFile log = new(Path.Combine(DataFolder.Path, "vantorra.log"));
RunOptions options;
try
{
    options = RunOptions.Read(args);
    if (options.Others.Count > 0)
    {
        throw new FormatException($"'{options.Others[0]}' is no option.");
    }
}
catch (FormatException error)
{
    Console.Error.WriteLine($"{error.Message}\nUsage: vantorra [--size 1280x720] [--data FOLDER] [--shot out.png] [--frames n]");
    return 2;
}

return options.Run("Vantorra", static () =>
{
    OwnServers.Start();
    DebugDraw.Install();
    new SceneObject("Yard").AddComponent<Yard>();
});
