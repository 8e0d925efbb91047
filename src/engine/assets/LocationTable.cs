using System.Text.Json;

namespace Tovan.Engine;

/// <summary>The file beside the content that tells under which locations the game knows its folders.</summary>
internal sealed class LocationTable
{
    public static readonly JsonSerializerOptions Form = new() { PropertyNameCaseInsensitive = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public string Version { get; set; } = "1.0.0";

    /// <summary>Start of a location → start of a path below the content folder.</summary>
    public Dictionary<string, string> Locations { get; set; } = [];

    /// <summary>Tag → starts of the locations that carry it.</summary>
    public Dictionary<string, string[]> Tags { get; set; } = [];
}
