using System.Diagnostics;
using System.Text.RegularExpressions;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.LocalServer;
using Tovan.Network.Configs;
using Tovan.Vantorra.Config;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>The first scene of the game over a small content folder, with servers that can be made to misbehave.</summary>
public abstract class FirstScene : FreshWorld
{
    protected const string Road = "notes/road.txt";

    /// <summary>Only a failure takes that long.</summary>
    private const double PatienceSeconds = 60;

    private static readonly string s_game = Assets.ContentFolder!;

    private readonly string _content = Directory.CreateTempSubdirectory("content").FullName;
    private readonly string _updates = Directory.CreateTempSubdirectory("updates").FullName;
    private readonly LocalServers _servers;

    protected FirstScene()
    {
        string packages = Path.Combine(DataFolder.Path, "packages");
        if (Directory.Exists(packages))
        {
            Directory.Delete(packages, recursive: true);
        }

        ConfigManager.Inst.Init();
        _servers = LocalServers.Start(new LocalServerOptions
        {
            HttpPort = 0,
            LobbyPort = 0,
            MatchPort = 0,
            UpdatesFolder = _updates,
            AccountFile = Path.Combine(DataFolder.Path, $"accounts-{Guid.NewGuid():N}.json"),
        });
        Net = new FaultyNet(_servers.HttpAddress);
        foreach (string file in (string[])["locations.json", "texts/start.txt", "interface/theme.xml", "scenes/Patch.xml"])
        {
            Put(_content, file, File.ReadAllText(Path.Combine(s_game, file)));
        }

        // Nobody sees the pictures here.
        Put(_content, "startup/PatchWindow.xml", Regex.Replace(File.ReadAllText(Path.Combine(s_game, "startup/PatchWindow.xml")), " src=\"[^\"]*\"", ""));
        Put(_content, "scenes/Entry.xml", "<scene><object name=\"Game\" /></scene>");
        Put(_content, Road, "old road");
        InstallContent();
    }

    internal FaultyNet Net { get; }

    protected static bool HasArrived => Scenes.Active.Name == "Entry";

    protected static SceneObject[] Boxes =>
        [.. Window.CopyChildren().Where(static child => child.Name.StartsWith("MessgeBox", StringComparison.Ordinal) && child.SceneObject.ActiveSelf).Select(static child => child.SceneObject)];

    protected static string BoxText => PartOf<Text>("TextRoot/txt_content").Value;

    private static Transform Window => SceneObject.Find("PatchWindow")!.Transform;

    public override void Dispose()
    {
        base.Dispose();
        Net.Dispose();
        _servers.Dispose();
        Assets.UseFolder(s_game);
        Directory.Delete(_content, recursive: true);
        Directory.Delete(_updates, recursive: true);
        File.Delete(Path.Combine(DataFolder.Path, "lang.txt"));
        GC.SuppressFinalize(this);
    }

    protected static void Start() => Scenes.Load("Patch");

    /// <summary>Frames until it holds: the servers need real time.</summary>
    protected static void WaitUntil(Func<bool> holds)
    {
        long start = Stopwatch.GetTimestamp();
        while (!holds())
        {
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < PatienceSeconds, "It did not come to that.");
            FrameLoop.RunFrame(BackgroundWork.IsDone ? 0.02 : 0);
            Thread.Sleep(1);
        }
    }

    protected static void WaitForBox() => WaitUntil(static () => SceneObject.Find("PatchWindow") is not null && Boxes.Length > 0);

    protected static void PressOk() => PartOf<Button>("btn_ok").Click();

    protected static T PartOf<T>(string path) where T : Component => Assert.Single(Boxes).Transform.Find("Box/" + path)!.GetComponent<T>()!;

    protected static T InWindow<T>(string path) where T : Component => Window.Find(path)!.GetComponent<T>()!;

    protected void Offer(string file, string text) => Put(_updates, file, text);

    protected string Offered(string file) => Path.Combine(_updates, file);

    /// <summary>All of the real game's files in place of the few that the first scene needs.</summary>
    protected void InstallWholeGame()
    {
        foreach (string file in Directory.EnumerateFiles(s_game, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(_content, Path.GetRelativePath(s_game, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }

        InstallContent();
    }

    /// <summary>The game is closed and started again.</summary>
    protected void Restart()
    {
        Kernel.Inst.Close();
        FrameLoop.Reset();
        InstallContent();
        Start();
    }

    protected string Installed(string file) => File.ReadAllText(Path.Combine(_content, file));

    private static void Put(string folder, string file, string text)
    {
        string path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private void InstallContent()
    {
        Assets.UseFolder(_content);
        RegionInfo region = new()
        {
            Code = AppConfig.RegionCode!,
            DevAddress = Net.Address,
            ReleaseAddress = Net.Address,
            CDNAddress = Net.Address + "/content",
            BackupCDNAddress = Net.Address + "/content",
        };
        Assets.Provide("application/RegionInfos", () => new RegionInfos { Infos = [region] });
    }
}
