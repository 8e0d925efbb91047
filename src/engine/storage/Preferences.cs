using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tovan.Engine;

/// <summary>Small values that outlive the game: whole numbers, floats and texts by key. They live in memory and are written by themselves.</summary>
public static class Preferences
{
    /// <summary>A burst of changes becomes one write.</summary>
    private const double WriteDelaySeconds = 2;

    /// <summary>Somebody may have made room on the disk by then.</summary>
    private const double RetryDelaySeconds = 30;

    private static readonly JsonReaderOptions s_form = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
    private static readonly string s_file = Path.Combine(DataFolder.Path, "preferences.json");
    private static double s_writeAt = double.PositiveInfinity;
    private static readonly Dictionary<string, object> s_values = Read();
    private static Task<bool> s_writing = Task.FromResult(true);

    static Preferences()
    {
        FrameLoop.AddHook(FramePhase.EndOfFrame, WriteWhenDue);
        App.FocusChanged += static hasFocus =>
        {
            if (!hasFocus && !double.IsPositiveInfinity(s_writeAt))
            {
                s_writeAt = 0;
            }
        };
        App.Quitting += Save;

        // Programs that end without the frame loop.
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => Save();
    }

    public static bool HasKey(string key) => s_values.ContainsKey(key);

    /// <summary>The stored number, or the default when the key is absent or holds something else.</summary>
    public static int GetInt(string key, int otherwise = 0) => s_values.TryGetValue(key, out object? value) && value is int number ? number : otherwise;

    public static float GetFloat(string key, float otherwise = 0) => s_values.TryGetValue(key, out object? value) && value is float number ? number : otherwise;

    public static string GetString(string key, string otherwise = "") => s_values.TryGetValue(key, out object? value) && value is string text ? text : otherwise;

    public static void SetInt(string key, int value) => Set(key, value);

    public static void SetFloat(string key, float value) => Set(key, value);

    /// <summary>A missing text, as messages may bring one, is kept as an empty one.</summary>
    public static void SetString(string key, string? value) => Set(key, value ?? "");

    public static void DeleteKey(string key)
    {
        if (s_values.Remove(key))
        {
            MarkChanged();
        }
    }

    public static void DeleteAll()
    {
        s_values.Clear();
        MarkChanged();
    }

    /// <summary>Writes now what has changed: the disk has it when this returns.</summary>
    public static void Save()
    {
        s_writing.Wait();
        SeeWhetherWritten();
        if (!double.IsPositiveInfinity(s_writeAt))
        {
            s_writing = Task.FromResult(Write(TakeChanges()));
            SeeWhetherWritten();
        }
    }

    /// <summary>Forgets what is in memory and reads the file again, as the next start would.</summary>
    public static void Reload()
    {
        s_values.Clear();
        s_writeAt = double.PositiveInfinity;
        foreach ((string key, object value) in Read())
        {
            s_values[key] = value;
        }
    }

    private static void Set(string key, object value)
    {
        if (!s_values.TryGetValue(key, out object? old) || !old.Equals(value))
        {
            s_values[key] = value;
            MarkChanged();
        }
    }

    private static void MarkChanged() => s_writeAt = Math.Min(s_writeAt, Clock.RealTime + WriteDelaySeconds);

    private static void WriteWhenDue()
    {
        if (s_writing.IsCompleted)
        {
            SeeWhetherWritten();
            if (Clock.RealTime >= s_writeAt)
            {
                // The disk may take longer than a frame.
                string content = TakeChanges();
                s_writing = Task.Run(() => Write(content));
            }
        }
    }

    private static void SeeWhetherWritten()
    {
        if (!s_writing.Result)
        {
            s_writing = Task.FromResult(true);
            s_writeAt = Clock.RealTime + RetryDelaySeconds;
        }
    }

    private static bool Write(string content) => SafeFile.TryWrite(s_file, content, isOnDisk: true);

    private static string TakeChanges()
    {
        s_writeAt = double.PositiveInfinity;
        JsonObject content = [];
        foreach ((string key, object value) in s_values)
        {
            content[key] = value switch
            {
                int whole => whole,

                // A float keeps its kind by standing in a list: 1 and ["1"] are different things.
                float number => new JsonArray(number.ToString("R", CultureInfo.InvariantCulture)),
                _ => (string)value,
            };
        }

        return content.ToJsonString(Json.Readable);
    }

    private static Dictionary<string, object> Read()
    {
        Dictionary<string, object> values = [];
        if (!File.Exists(s_file))
        {
            return values;
        }

        PrivateStorage.Restrict(s_file);
        try
        {
            Utf8JsonReader reader = new(Encoding.UTF8.GetBytes(File.ReadAllText(s_file)), s_form);
            reader.Read();
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                string key = reader.GetString()!;
                reader.Read();
                if (ReadValue(ref reader) is { } value)
                {
                    values[key] = value;
                }
                else
                {
                    Log.Warning($"The preference '{key}' is neither a whole number nor a text, and counts as absent.");
                }
            }
        }
        catch (Exception error)
        {
            // What stood before the fault is kept. The broken file stays for whoever wants to look.
            Log.Error($"The preferences are damaged, {values.Count} of them could be read: {error.Message}");
            Guard.Run(static () => File.Move(s_file, s_file + ".broken", overwrite: true));
            s_writeAt = 0;
        }

        return values;
    }

    private static object? ReadValue(ref Utf8JsonReader reader)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.Number:
                return reader.TryGetInt32(out int whole) ? whole : null;
            case JsonTokenType.String:
                return reader.GetString();
            case JsonTokenType.StartArray:
                bool isFloat = reader.Read() && reader.TokenType == JsonTokenType.String;
                string text = isFloat ? reader.GetString()! : "";
                while (reader.TokenType != JsonTokenType.EndArray)
                {
                    reader.Skip();
                    reader.Read();
                }

                return isFloat && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : null;
            default:
                reader.Skip();
                return null;
        }
    }
}
