/*
 * Passes small values by key straight to Preferences and keeps text files in the one folder
 * DataPath. Save concerns only the keyed values; files are written by their own calls. CreateFile
 * and WriteFileText create the folder first, while reading and deleting do not.
 */
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>The local store behind <see cref="Core.LocalSave"/>.</summary>
public sealed class LocalSave : ILocalSave
{
    public static readonly string DataPath = DataFolder.Path;

    public void SetFloat(string key, float value) => Preferences.SetFloat(key, value);

    public void SetInt(string key, int value) => Preferences.SetInt(key, value);

    // The log lines name the key only: values hold log-ins too.
    public void SetString(string key, string value)
    {
        Log.Info("key=" + key);
        Preferences.SetString(key, value);
    }

    public float GetFloat(string key, float defaultValue = 0) => Preferences.GetFloat(key, defaultValue);

    public int GetInt(string key, int defaultValue = 0) => Preferences.GetInt(key, defaultValue);

    public string GetString(string key, string defaultValue = "")
    {
        Log.Info("GetString key=" + key);
        return Preferences.GetString(key, defaultValue);
    }

    public void DeleteKey(string key)
    {
        Log.Info("key=" + key);
        Preferences.DeleteKey(key);
    }

    public bool HasKey(string key) => Preferences.HasKey(key);

    public void Save() => Preferences.Save();

    public void CreateFile(string fileName)
    {
        PrivateStorage.CreateFolder(DataPath);
        string path = PathOf(fileName);
        if (!File.Exists(path))
        {
            // File.Create returns an open stream; disposing it at once frees the file for the next
            // read or write.
            File.Create(path).Dispose();
        }
    }

    public string? ReadFileText(string fileName)
    {
        string path = PathOf(fileName);
        // Null marks a missing file only; an existing empty file gives an empty text.
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }

    public void WriteFileText(string fileName, string content)
    {
        PrivateStorage.CreateFolder(DataPath);
        SafeFile.TryWrite(PathOf(fileName), content);
    }

    /// <summary>
    /// File.Delete passes over a missing file without an error, provided the folder exists.
    /// </summary>
    public void DeleteFile(string fileName) => File.Delete(PathOf(fileName));

    private static string PathOf(string fileName) => DataPath + "/" + fileName;
}
