namespace Tovan.Stage;

/// <summary>What a scene keeps is gone when it ends: whoever shows one also plays the game, and his settings are his own.</summary>
internal static class StageFolder
{
    private const string Setting = "VANTORRA_DATA";

    /// <summary>Before anything asks for the data folder. One that is named by <c>--data</c> or the setting is taken instead.</summary>
    public static void Make()
    {
        if (Environment.GetEnvironmentVariable(Setting) is { Length: > 0 })
        {
            return;
        }

        string folder = Directory.CreateTempSubdirectory("vantorra-stage").FullName;
        Environment.SetEnvironmentVariable(Setting, folder);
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
