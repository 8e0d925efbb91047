namespace Tovan.Terrain;

/// <summary>Which patch begins where, to find the neighbours of others.</summary>
internal sealed class PatchCorners
{
    private readonly Dictionary<int, int> _sizes = [];

    public void Add(int x, int y, int size) => _sizes[Encode(x, y)] = size;

    public void Remove(int x, int y) => _sizes.Remove(Encode(x, y));

    /// <summary>Steps away from a patch, twice as far each time, until some patch begins there: its size, or 0.</summary>
    public int SizeBeside(int x, int y, int size, bool isAlongX, int direction, int low, int high)
    {
        int along = (isAlongX ? x : y) + (direction * size);
        int across = isAlongX ? y : x;
        for (int step = size; direction < 0 ? along >= low : along < high; step *= 2)
        {
            (along, across) = (Align(along, step), Align(across, step));
            if (_sizes.TryGetValue(isAlongX ? Encode(along, across) : Encode(across, along), out int found))
            {
                return found;
            }

            along += direction * step;
        }

        return 0;
    }

    private static int Encode(int x, int y) => (x << 16) | (y & 0xFFFF);

    private static int Align(int value, int size) => value - Math.Abs(value % size);
}
