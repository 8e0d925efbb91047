namespace Tovan.Vantorra.Config;

/// <summary>Which cells of the map each side may choose to start from.</summary>
public sealed class BornABConfig
{
    public _BornABConfigData[]? born_pos_ab;

    /// <summary>One layout of the two sides.</summary>
    public sealed class _BornABConfigData
    {
        public int config_id;
        public int[]? area_a;
        public int[][]? area_a_points;
        public int[]? area_b;
        public int[][]? area_b_points;
        public int area_max_num;
        public int[] map_size = new int[2];
    }
}
