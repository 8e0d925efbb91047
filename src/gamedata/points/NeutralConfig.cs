namespace Tovan.Vantorra.Config;

/// <summary>The kinds of neutral things that the maps place.</summary>
public sealed class NeutralConfig
{
    public NeutralConfigData[]? neutral_list;

    public NeutralConfigData? GetNeutralConfigDataById(int id) => neutral_list is null ? null : Array.Find(neutral_list, neutral => neutral.config_id == id);
}

/// <summary>One kind of neutral thing.</summary>
public sealed class NeutralConfigData
{
    public int config_id;
    public int level;
}

/// <summary>Where the ways of wandering things are written down.</summary>
public sealed class NeutralWayPointConfig
{
    /// <summary>Locations.</summary>
    public List<string> Files = [];
}
