using System.Globalization;
using System.Reflection;
using System.Text;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Entry;

namespace Tovan.Vantorra.Patch;

/// <summary>Lets the code of an update run in place of the installed one, if it is the publisher's, whole, and made for this very program. Without a key in the application properties no code is ever taken.</summary>
public static class CodeUpdate
{
    /// <summary>In the process's own notes: the hash of the signed list whose code runs here.</summary>
    private const string RunningKey = "Vantorra.Code";

    private const string FolderKey = "Vantorra.CodeFolder";

    /// <summary>The library with which the program begins.</summary>
    private const string ProgramName = "Vantorra";

    /// <summary>Tells a program that is started anew which code it was started for.</summary>
    private const string WantedVariable = "VANTORRA_CODE_WANTED";

    /// <summary>Keeps the highest version that has proved itself. Not beside the updates: those may lie where others can write.</summary>
    public static string MarkFolder { get; set; } = DataFolder.OfUser;

    private static string NewestFile => Path.Combine(MarkFolder, $"newest-code-{PackageManifest.HashOf(Encoding.UTF8.GetBytes(AppConfig.UpdateKey))[..8]}");

    private static long Newest => File.Exists(NewestFile) && long.TryParse(File.ReadAllText(NewestFile), NumberStyles.None, CultureInfo.InvariantCulture, out long newest) ? newest : 0;

    /// <summary>Empty for the installed code.</summary>
    public static string Running => AppContext.GetData(RunningKey) as string ?? "";

    public static bool IsTaken => AppConfig.UpdateKey.Length > 0;

    /// <summary>Where the running code comes from: the servers' program takes it from there as well. Null for the installed code.</summary>
    public static string? Folder => AppContext.GetData(FolderKey) as string;

    /// <summary>The first thing that the program does: gives way to the code of the last update. Null when the installed code is to run.</summary>
    /// <param name="lent">Where a game that has started this program takes its code from.</param>
    public static int? Run(string[] arguments, string? lent)
    {
        if (Running.Length > 0)
        {
            return null;
        }

        ConfigManager.Inst.Init();
        if (!IsTaken)
        {
            return null;
        }

        MethodInfo start;
        UpdatedProgram place = new();
        try
        {
            string folder = lent ?? PackageUpdater.FolderOf(EntryConst.DefaultPackageName);
            if (PackageUpdater.FindLast(folder, isProven: lent is not null) is not { } files || IdOf(files) is not { Length: > 0 } id)
            {
                return null;
            }

            SignedCode code = ReadNewEnough(files);
            start = LoadDll.LoadAssembly(LoadDll.LoadManifest(code), code, place)[ProgramName].EntryPoint!;
            AppContext.SetData(RunningKey, id);
            AppContext.SetData(FolderKey, folder);
        }
        catch (Exception error)
        {
            // What is to become of the update is decided when the player can be told.
            Log.Error($"The code of the last update is not loaded: {error.Message}");
            return null;
        }

        // The same program takes it again at once.
        DataFolder.Release();
        using (place.EnterContextualReflection())
        {
            return start.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [arguments], null) as int? ?? 0;
        }
    }

    /// <summary>Why an update that came whole is not to be used; none when all is well with its code.</summary>
    public static string? FindFault(ContentFiles files)
    {
        if (files.In(SignedCode.Folder.TrimEnd('/')).Count == 0)
        {
            return null;
        }

        try
        {
            SignedCode code = ReadNewEnough(files);
            LoadDll.Check(LoadDll.LoadManifest(code), code);
            return null;
        }
        catch (Exception error)
        {
            return "of its code, " + error.Message;
        }
    }

    /// <summary>Whether the program must be started anew for the code that the content in use comes with, or for the installed code.</summary>
    /// <exception cref="InvalidOperationException">It was, and yet runs with other code.</exception>
    public static bool NeedsNewStart()
    {
        string wanted = IsTaken ? IdOf(Assets.Files) : "";
        if (wanted == Running)
        {
            return false;
        }

        if (Environment.GetEnvironmentVariable(WantedVariable) == Name(wanted))
        {
            throw new InvalidOperationException("The program was started anew for other code, and yet runs without it.");
        }

        Environment.SetEnvironmentVariable(WantedVariable, Name(wanted));
        return true;

        static string Name(string id) => id.Length > 0 ? id : "installed";
    }

    /// <summary>From now on older code is refused: it is signed as well, and may have the fault that this one mends.</summary>
    public static void Remember(ContentFiles proven)
    {
        if (IsTaken && IdOf(proven).Length > 0 && Read(proven).Version is var version && version > Newest)
        {
            SafeFile.Try(() =>
            {
                PrivateStorage.CreateFolder(MarkFolder);
                SafeFile.Write(NewestFile, version.ToString(CultureInfo.InvariantCulture));
            });
        }
    }

    private static SignedCode ReadNewEnough(ContentFiles files)
    {
        SignedCode code = Read(files);
        return code.Version >= Newest ? code : throw new FormatException($"version {code.Version} is older than {Newest}, which was here before");
    }

    private static SignedCode Read(ContentFiles files) => SignedCode.Read(path => files.Find(path) is { } file ? File.ReadAllBytes(file) : null, AppConfig.UpdateKey);

    private static string IdOf(ContentFiles files) => files.Find(SignedCode.ListFile) is { } list ? PackageManifest.HashOf(File.ReadAllBytes(list)) : "";
}
