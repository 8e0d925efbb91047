using System.Text.Json.Serialization;

namespace Tovan.Vantorra.Config;

/// <summary>The kinds of packs, and which cars each may hold.</summary>
public sealed class CarPackConfig
{
    public CarPackConfigData[]? car_pack_list;

    public CarPackConfigData? GetCarPackConfigDataById(int id) => car_pack_list is null ? null : Array.Find(car_pack_list, pack => pack.config_id == id);
}

/// <summary>One kind of pack.</summary>
public sealed class CarPackConfigData
{
    public int config_id;
    public int level;
    public string[]? car_random_weights;

    [JsonIgnore] public RandomWeightData[] CarRandomWeights = [];
}
