/*
 * Checks a scrolling grid whose cells come from outside. Cells plays both parts the grid needs: as
 * source it hands out and takes back cell objects, as data it fills a cell for an index. The test
 * lays out 40 entries, glides to entry 20, and counts how many objects had to be made on the way.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Tests.Interface;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class SourcedGridTests
{
    [Fact]
    public void Another_part_may_keep_the_cells()
    {
        Sheet sheet = new("""<scroll name="Grid" at="top-left" w="420" h="200" /><box name="Cache" active="false" />""");
        SourcedGrid grid = sheet.Rect("Grid").SceneObject.AddComponent<SourcedGrid>();
        Cells cells = new(sheet.Rect("Cache"));
        (grid.Source, grid.Data, grid.FixedCount, grid.CellSize) = (cells, cells, 2, new Vector2(100));
        grid.TotalCount = 40;
        grid.RefreshCells();
        Assert.Equal("Entry 3", grid.ShownAt(3).Object.Name);

        grid.GlideWithin(20, seconds: 0.5f);
        sheet.Run(12);
        // Part of the way through the glide the first shown index must lie between start and goal,
        // so the grid moves instead of jumping.
        Assert.InRange(grid.ShownAt(0).Index, 8, 12);
        sheet.Run(20);
        Assert.Equal("Entry 20", grid.ShownAt(0).Object.Name);
        // Far fewer objects than entries passed by, so cells that leave the view have been used
        // again.
        Assert.InRange(cells.Made, 4, 8);
    }

    private sealed class Cells(Transform cache) : ICellSource, ICellData
    {
        public Stack<SceneObject> Free { get; } = new();

        public int Made { get; private set; }

        /// <summary>
        /// A new object is made only when no returned one is free, so Made counts real creations
        /// and not requests.
        /// </summary>
        public SceneObject GetObject(int index) => Free.TryPop(out SceneObject? free) ? free : new SceneObject($"Cell {Made++}", typeof(RectTransform));

        public void ReturnObject(Transform cell)
        {
            // The cache is inactive, so a parked cell is hidden by its parent and need not be
            // switched off itself.
            cell.SetParent(cache, keepWorldPose: false);
            Free.Push(cell.SceneObject);
        }

        public void ProvideData(Transform cell, int index) => cell.Name = $"Entry {index}";
    }
}
