using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Terrain;

/// <summary>One patch of the terrain as it is seen: a quarter of the node whose page it shows.</summary>
public sealed class PatchInstance
{
    private Vector4 _place;
    private Vector4 _onPage;
    private Vector2 _onPicture;

    public Bounds Bounds { get; private set; }

    /// <summary>Cells along its side.</summary>
    public int Resolution { get; private set; }

    /// <param name="quarter">0 to 3, rows first.</param>
    public void Initialize(Node owner, int quarter)
    {
        HeightPage page = owner.Page!;
        int size = owner.Size / 2;
        (int x, int y) = (owner.X + (quarter % 2 * size), owner.Y + (quarter / 2 * size));
        (float west, float south) = (HeightPages.Corner + (x * Land.CellSize), HeightPages.Corner + (y * Land.CellSize));
        float metres = size * Land.CellSize;
        float cell = page.Metres / PageTables.Cells;
        Resolution = Math.Min(size, PageTables.Cells / 2);
        _place = new Vector4(west, south, metres, Resolution);
        _onPage = new Vector4(page.Layer, (x - page.X) * PageTables.Cells / page.Size, (y - page.Y) * PageTables.Cells / page.Size, 0);
        _onPicture = new Vector2(quarter % 2, quarter / 2) / 2;

        // Its skirt hangs a little lower.
        Bounds = Bounds.FromMinMax(new Vector3(west, page.Lowest - cell, south), new Vector3(west + metres, page.Highest, south + metres));
    }

    /// <param name="coarser">Which of its neighbours are coarser.</param>
    /// <param name="picture">Layer of the painted colours, if there are any.</param>
    public Instance ToInstance(Transition coarser, int picture) => new()
    {
        RowX = _place,
        RowY = _onPage with { W = picture },
        RowZ = new Vector4(Side(coarser.X), Side(coarser.Y), _onPicture.X, _onPicture.Y),
    };

    private static float Side(TransitionDirection direction) => direction switch
    {
        TransitionDirection.None => 0,
        TransitionDirection.Positive or TransitionDirection.Positive2 => 1,
        _ => -1,
    };
}
