using System.Runtime.CompilerServices;

/// <summary>Gives each test program a data folder of its own, gone when it ends, with all temporary files that its tests make.</summary>
internal static class TestFolder
{
    [ModuleInitializer]
    internal static void Make()
    {
        string folder = Directory.CreateTempSubdirectory("vantorra-tests").FullName;
        Environment.SetEnvironmentVariable("VANTORRA_DATA", folder);
        Environment.SetEnvironmentVariable(OperatingSystem.IsWindows() ? "TMP" : "TMPDIR", Directory.CreateDirectory(Path.Combine(folder, "temporary")).FullName);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException)
            {
                // Something still writes its last lines; the system clears its temporary files.
            }
        };
    }
}
