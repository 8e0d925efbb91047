namespace Tovan.Engine.Interface;

/// <summary>Finds room in the layers of a texture array, shelf by shelf.</summary>
internal sealed class ShelfPacker(int size, int layers)
{
    private int _x;
    private int _y;
    private int _shelfHeight;
    private int _layer;

    public void Clear() => _x = _y = _shelfHeight = _layer = 0;

    /// <summary>False when all layers are full.</summary>
    public bool TryAdd(int width, int height, out int x, out int y, out int layer)
    {
        if (_x + width > size)
        {
            _x = 0;
            _y += _shelfHeight;
            _shelfHeight = 0;
        }

        if (_y + height > size)
        {
            _layer++;
            _x = _y = _shelfHeight = 0;
        }

        (x, y, layer) = (_x, _y, _layer);
        if (_layer >= layers || width > size || height > size)
        {
            return false;
        }

        _x += width;
        _shelfHeight = Math.Max(_shelfHeight, height);
        return true;
    }
}
