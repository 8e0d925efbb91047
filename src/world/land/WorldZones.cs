using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.SceneObjectSystem;
using Tovan.SceneObjectSystem.Proto;
using Tovan.WorldStreamer;
using SceneObject = Tovan.SceneObjectSystem.Proto.SceneObject;

namespace Tovan.Vantorra.World;

/// <summary>Sorts the things of the land into zones, and writes the file of a zone when somebody asks for it.</summary>
internal sealed class WorldZones
{
    private readonly Dictionary<string, List<int>> _files = [];
    private readonly IReadOnlyList<Thing> _things;
    private readonly int _worldSide;

    /// <param name="worldSide">Metres that the streamers of this world count with.</param>
    public WorldZones(IReadOnlyList<Thing> things, int worldSide)
    {
        _things = things;
        _worldSide = worldSide;
        for (int id = 0; id < things.Count; id++)
        {
            if (things[id].IsLandmark)
            {
                continue;
            }

            string file = FileOf(things[id]);
            if (!_files.TryGetValue(file, out List<int>? ids))
            {
                _files[file] = ids = [];
            }

            ids.Add(id);
        }
    }

    /// <summary>Things by their numbers; empty where nothing stands.</summary>
    public IReadOnlyList<int> In(string file) => _files.GetValueOrDefault(file) ?? [];

    public TextAsset WriteZone(string file)
    {
        List<int> ids = _files[file];
        string[] templates = [.. ids.Select(id => ThingTemplates.PathOf(_things[id])).Distinct()];
        return new TextAsset(SceneFiles.Write(new SceneObjectBunch
        {
            ScenePrefabList = [.. templates.Select(static t => new ScenePrefab { LoadPath = t })],
            SceneObjectList = [.. ids.Select(id => Write(_things[id], id, Array.IndexOf(templates, ThingTemplates.PathOf(_things[id]))))],
        }));
    }

    public LoadTreeData WriteTrees(string file, Predicate<Thing> isTree)
    {
        Thing[] trees = [.. _files[file].Select(id => _things[id]).Where(t => isTree(t))];
        string[] kinds = [.. trees.Select(ThingTemplates.PathOf).Distinct()];
        return new LoadTreeData
        {
            treePrototypes = Array.ConvertAll(kinds, static k => new LoadTreePrototype { prefabKey = k }),
            treeInstances = Array.ConvertAll(trees, t => new LoadTreeInstance
            {
                position = t.Place,
                rotation = Rotations.FromEuler(t.Turn.X, t.Turn.Y, t.Turn.Z),
                scale = t.Scale,
                prototypeIndex = Array.IndexOf(kinds, ThingTemplates.PathOf(t)),
            }),
        };
    }

    public TextAsset WriteCatalogue() => new(SceneFiles.Write(new ScenePrefabCatlog
    {
        SceneName = "World",
        Records = [.. _things.Where(static t => !t.IsLandmark).GroupBy(ThingTemplates.PathOf).Select(static g => new ScenePrefabRecord { LoadPath = g.Key, Count = g.Count(), Destructible = g.First().Kind.IsBreakable })],
    }));

    /// <summary>Metres from the origin to the beginning of zone 0: where their number is odd, its middle lies on the origin.</summary>
    public static float FirstZone(int worldSide, int side) => worldSide / side % 2 == 0 ? 0 : -side / 2f;

    private string FileOf(Thing thing)
    {
        int side = (int)thing.Kind.Zone;
        float first = FirstZone(_worldSide, side);
        string kind = thing.Kind.Zone switch { ZoneSize.Small => "small", ZoneSize.Medium => "medium", _ => "big_scene_item" };
        return $"{(int)MathF.Floor((thing.Place.X - first) / side)}_{(int)MathF.Floor((thing.Place.Z - first) / side)}_{kind}{(thing.Kind.IsBreakable ? "_destructible" : "")}";
    }

    private static SceneObject Write(Thing thing, int id, int template)
    {
        Quaternion turn = Rotations.FromEuler(thing.Turn.X, thing.Turn.Y, thing.Turn.Z);
        Bounds box = Assets.Load<Mesh>($"meshes/{thing.Mesh}")!.Bounds.Transformed(Matrix4.Trs(thing.Place, turn, thing.Scale));
        return new SceneObject
        {
            WorldPosition = thing.Place,
            WorldRotation = turn,
            WorldScale = thing.Scale,
            AABBCenter = box.Centre,
            AABBExtents = box.Extents,
            PrefabIndex = template,
            IdInScene = id,
        };
    }
}
