namespace Tovan.Vantorra.Config;

/// <summary>Places that others name by their index.</summary>
public sealed class PositionConfig
{
    public MapPoint[]? points;
}

/// <summary>A place with numbers of its own.</summary>
public sealed class MapPoint
{
    public PointV3? position;
    public int[]? datas;
}
