namespace Tovan.Engine;

/// <summary>Replaces a text file as a whole: a crash in between leaves the old one.</summary>
public static class SafeFile
{
    public static void Write(string path, string text)
    {
        string fresh = path + ".new";
        File.WriteAllText(fresh, text);
        File.Move(fresh, path, overwrite: true);
    }
}
