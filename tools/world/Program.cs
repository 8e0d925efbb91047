using Tovan.Engine;
using Tovan.Vantorra.World;
using Tovan.WorldTool;

// Writes all that follows from the land's recipe and is only read by the game: run it after every change of content/lands/World.land.
if (args is ["map", var sheet])
{
    new MapSheet(default, 2 * WorldLand.HalfSide, 1400).Write(sheet);
    return;
}

string content = args.Length > 0 ? args[0] : Assets.ContentFolder ?? throw new InvalidOperationException("There is no content folder.");
foreach (Field field in Field.All)
{
    new FieldPoints(field).Write(Path.Combine(content, "points"));
}
