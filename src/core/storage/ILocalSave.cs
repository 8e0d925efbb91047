namespace Tovan.Core;

/// <summary>What the game remembers on this device: small values by key, and small text files.</summary>
public interface ILocalSave
{
    void SetFloat(string key, float value);

    void SetInt(string key, int value);

    void SetString(string key, string value);

    float GetFloat(string key, float defaultValue = 0);

    int GetInt(string key, int defaultValue = 0);

    string GetString(string key, string defaultValue = "");

    void DeleteKey(string key);

    bool HasKey(string key);

    /// <summary>Writes pending values to disk.</summary>
    void Save();

    /// <summary>An existing file stays as it is.</summary>
    void CreateFile(string fileName);

    /// <summary>Null when there is no such file.</summary>
    string? ReadFileText(string fileName);

    void WriteFileText(string fileName, string content);

    void DeleteFile(string fileName);
}
