using System.Text;
using QaviFramework;
using Tovan.Account;
using Tovan.AssetModule;
using Tovan.Core;
using Tovan.Engine;
using Tovan.PerformanceMoniter;
using Tovan.Translate;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Entry;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.NewbieGuide;
using Tovan.WorldStreamer;
using Vantorra.Logic.Tutorial;

// Records the drives of the lessons' rivals anew: run it after every change of the cars or the land. What is driven, and by whom, stands in content/scenes/GuideRecord.xml.
const double StepSeconds = 0.02;
const int MostSteps = 50 * 300;

string content = Assets.ContentFolder ?? throw new InvalidOperationException("There is no content folder.");
Input.Install();
SceneObject.Instantiate(Assets.Load<SceneObject>("global/Global")!);
AssetsManager assets = new();
assets.SetDefaultPackage("DefaultPackage");
GameplayConfig tables = new();
NewbieGuideManager guide = new();
Core.Inst.RegisterModule(assets).RegisterModule(new AccountManager()).RegisterModule(tables).RegisterModule(new TranslateManager()).RegisterModule(new PerformanceManager())
    .RegisterModule(new WorldStreamer()).RegisterModule(new QaviManager(Main.GetAllQaviBinds())).RegisterModule(guide);
Core.Inst.RunAsync().Forget();
FrameLoop.RunUntil(static () => Core.Inst.IsRunning && PanelMgr.Inst.Enabled, 2000);
GameTask loaded = tables.LoadConfig();
FrameLoop.RunUntil(() => loaded.IsDone, 2000);

guide.EnterRecord();
AutoRecord[] drives = [];
while (drives.Length == 0 || Core.Inst.UI!.ActiveSelf(PanelName.LoadingPanel))
{
    // Land is made on other threads, in real time.
    FrameLoop.RunFrame(StepSeconds);
    Thread.Sleep(1);
    drives = [.. SceneObject.FindComponents<AutoRecord>()];
}

foreach (AutoRecord drive in drives)
{
    drive.Begin();
}

for (int step = 0; step < MostSteps && !drives.All(static drive => drive.IsDone); step++)
{
    FrameLoop.RunFrame(StepSeconds);
}

foreach (AutoRecord drive in drives)
{
    if (!drive.IsDone)
    {
        Console.Error.WriteLine($"{drive.File}: the driver has not come to the end of the road.");
        return 1;
    }

    string file = Path.Combine(content, drive.File);
    Directory.CreateDirectory(Path.GetDirectoryName(file)!);
    SampleCarInput start = InputRecord.Read(drive.Frames[0]);
    StringBuilder text = new();
    text.Append(FormattableString.Invariant($"{{\n  \"type\": \"InputRecord\",\n  \"startPosition\": \"{start.position.X} {start.position.Y} {start.position.Z}\",\n"));
    text.Append(FormattableString.Invariant($"  \"startRotation\": \"{start.rotation.X} {start.rotation.Y} {start.rotation.Z} {start.rotation.W}\",\n  \"frames\": [\n    "));
    text.AppendJoin(",\n    ", drive.Frames.Select(static frame => $"\"{frame}\"")).Append("\n  ]\n}\n");
    File.WriteAllText(file, text.ToString());
    Console.WriteLine($"{drive.File}: {drive.Frames.Count / 10} s");
}

return 0;
