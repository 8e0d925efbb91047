using System.Numerics;
using Tovan.Engine;
using Tovan.WorldTool;

// Writes all that follows from the land's recipe and is only read by the game: run it after every change of content/lands/World.land.
string content = args.Length > 0 ? args[0] : Assets.ContentFolder ?? throw new InvalidOperationException("There is no content folder.");
foreach (Field field in Field.All)
{
    new FieldPoints(field).Write(Path.Combine(content, "points"));
}

// As wide as the panels that show them count on.
new MapSheet(default, 10_000, 2048, isDark: true).Write(Path.Combine(content, "world/maps/Whole.jpg"));
new MapSheet(new Vector2(-1920, 640), 6400, 1536).Write(Path.Combine(content, "world/maps/Battle.jpg"));
new MapSheet(default, 3712, 1536, isDark: true).Write(Path.Combine(content, "world/maps/FreeRoam.jpg"));
WayNet.Write(Path.Combine(content, "world/Minimap.xml"));
