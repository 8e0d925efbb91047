using System.Text.Json.Serialization;

namespace Tovan.Vantorra.Config;

/// <summary>A group of places, and how many of what kind appear there.</summary>
public sealed class POIArea
{
    public int area_id;

    /// <summary>Indices into the map's list of places.</summary>
    public int[]? points;

    public int[]? grids;
    public string[]? count_random;

    [JsonIgnore] public RandomWeightData[] CountRandom = [];
}

/// <summary>Where packs with cars appear.</summary>
public sealed class CarPackPOIConfig
{
    public POIArea[]? area_list;
}

/// <summary>Where neutral things appear.</summary>
public sealed class NeutralPOIConfig
{
    public POIArea[]? area_list;
}
