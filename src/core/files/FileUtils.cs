using System.Globalization;
using Tovan.Engine;

namespace Tovan.Core.Utils;

/// <summary>Work with files. What begins with Safe never throws: it logs the error and returns false or null.</summary>
public static class FileUtils
{
    public const string AssetsFolderName = "Assets";

    private static readonly string[] s_sizeUnits = ["B", "KB", "MB", "GB", "TB", "PB"];

    public static string FormatToPath(string path) => path.Replace('\\', '/');

    /// <summary>For Windows tools: with backslashes.</summary>
    public static string FormatToSystemFilePath(string path) => path.Replace('/', '\\');

    /// <summary>"Assets/…" for a path below the content folder, else null.</summary>
    public static string? FullPathToAssetPath(string fullPath)
    {
        string path = FormatToPath(fullPath);
        return Assets.ContentFolder is { } folder && FormatToPath(folder) is var root && path.StartsWith(root, StringComparison.Ordinal)
            ? AssetsFolderName + path[root.Length..]
            : null;
    }

    /// <summary>Makes the file's folder when it is missing; tells whether the file exists.</summary>
    public static bool CheckFileAndCreateDirWhenNeeded(string? filePath)
    {
        if (string.IsNullOrEmpty(filePath))
        {
            return false;
        }

        CheckDirAndCreateWhenNeeded(Path.GetDirectoryName(filePath));
        return File.Exists(filePath);
    }

    public static void CheckDirAndCreateWhenNeeded(string? folderPath)
    {
        if (!string.IsNullOrEmpty(folderPath))
        {
            Directory.CreateDirectory(folderPath);
        }
    }

    /// <summary>Deletes a folder with all that is in it, write-protected files too.</summary>
    public static void DeleteDirectory(string dirPath)
    {
        foreach (string file in Directory.GetFiles(dirPath))
        {
            Delete(file);
        }

        foreach (string folder in Directory.GetDirectories(dirPath))
        {
            // A link goes, what it points to stays.
            if (new DirectoryInfo(folder).LinkTarget is null)
            {
                DeleteDirectory(folder);
            }
            else
            {
                Directory.Delete(folder);
            }
        }

        Directory.Delete(dirPath);
    }

    /// <summary>Leaves an empty folder.</summary>
    public static bool SafeClearDir(string? folderPath) => string.IsNullOrEmpty(folderPath) || Try(
        "SafeClearDir failed! path = {0} with err = {1}",
        folderPath,
        () =>
        {
            if (Directory.Exists(folderPath))
            {
                DeleteDirectory(folderPath);
            }

            Directory.CreateDirectory(folderPath);
        });

    public static bool SafeDeleteDir(string? folderPath) => string.IsNullOrEmpty(folderPath) || !Directory.Exists(folderPath) || Try(
        "SafeDeleteDir failed! path = {0} with err: {1}",
        folderPath,
        () => DeleteDirectory(folderPath));

    /// <summary>True also when there is no such file.</summary>
    public static bool SafeDeleteFile(string? filePath) => string.IsNullOrEmpty(filePath) || !File.Exists(filePath) || Try(
        "SafeDeleteFile failed! path = {0} with err: {1}",
        filePath,
        () => Delete(filePath));

    /// <summary>True also when there is nothing to rename.</summary>
    public static bool SafeRenameFile(string? sourceFileName, string destFileName)
    {
        if (string.IsNullOrEmpty(sourceFileName))
        {
            return false;
        }

        return !File.Exists(sourceFileName) || IsSame(sourceFileName, destFileName) || Try(
            "SafeRenameFile failed! path = {0} with err: {1}",
            sourceFileName,
            () =>
            {
                SafeDeleteFile(destFileName);
                File.SetAttributes(sourceFileName, FileAttributes.Normal);
                File.Move(sourceFileName, destFileName);
            });
    }

    public static bool SafeCopyFile(string? fromFile, string toFile)
    {
        if (string.IsNullOrEmpty(fromFile) || !File.Exists(fromFile))
        {
            return false;
        }

        try
        {
            CheckFileAndCreateDirWhenNeeded(toFile);

            if (!IsSame(fromFile, toFile))
            {
                SafeDeleteFile(toFile);
                File.Copy(fromFile, toFile, overwrite: true);
            }

            return true;
        }
        catch (Exception error)
        {
            Core.Log.Error("SafeCopyFile failed! formFile = {0}, toFile = {1}, with err = {2}", fromFile, toFile, error.Message);
            return false;
        }
    }

    public static string GetPersisteFilePath(string file) => Path.Combine(DataFolder.Path, file);

    /// <summary>A crash in between leaves the old text.</summary>
    public static bool SafeWriteAllText(string? outFile, string text) => !string.IsNullOrEmpty(outFile) && Try(
        "SafeWriteAllText failed! path = {0} with err = {1}",
        outFile,
        () =>
        {
            if (CheckFileAndCreateDirWhenNeeded(outFile))
            {
                File.SetAttributes(outFile, FileAttributes.Normal);
            }

            SafeFile.Write(outFile, text);
        });

    public static string? SafeReadAllText(string? inFile)
    {
        if (string.IsNullOrEmpty(inFile) || !File.Exists(inFile))
        {
            return null;
        }

        string? text = null;
        Try("SafeReadAllText failed! path = {0} with err = {1}", inFile, () => text = File.ReadAllText(inFile));
        return text;
    }

    /// <summary>A size with its unit, "1.50KB", and the unit's rank: 0 for bytes up to 5. A limit of -1 picks the unit.</summary>
    public static (string Text, int Rank) ConvertUlongToFileize(ulong size, int decimalPlaces = 2, int limitRank = -1)
    {
        float value = size;
        int rank = Math.Min(s_sizeUnits.Length - 1, limitRank);
        if (rank == -1)
        {
            for (rank = 0; value > 1024 && rank < s_sizeUnits.Length - 1; rank++)
            {
                value /= 1024;
            }
        }
        else
        {
            rank = Math.Max(0, rank);
            value /= MathF.Pow(1024, rank);
        }

        return (value.ToString("f" + decimalPlaces, CultureInfo.InvariantCulture) + s_sizeUnits[rank], rank);
    }

    /// <summary>A file copied or renamed onto itself would be deleted first and lost.</summary>
    private static bool IsSame(string a, string b) => Path.GetFullPath(a) == Path.GetFullPath(b);

    private static void Delete(string file)
    {
        File.SetAttributes(file, FileAttributes.Normal);
        File.Delete(file);
    }

    private static bool Try(string failure, string path, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception error)
        {
            Core.Log.Error(failure, path, error.Message);
            return false;
        }
    }
}
