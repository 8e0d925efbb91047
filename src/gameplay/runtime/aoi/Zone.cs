using System.Numerics;

namespace Tovan.Vantorra.GamePlay.Common.AOI;

/// <summary>Tells who is near whom on the map's plane, and who has come and gone since the last question.</summary>
public class Zone : IDisposable
{
    private readonly LinkedList xLinks;
    private readonly Dictionary<int, Entity> entities = [];
    private readonly HashSet<int> addEntities = [];
    private readonly HashSet<int> removedEntities = [];

    // The last answer and the one before.
    private HashSet<int> viewEntities = [];
    private HashSet<int> viewEntities2 = [];

    public Zone(int layer = 8) => xLinks = new LinkedList(layer);

    public int Count => entities.Count;

    public int[] EntityIds => [.. entities.Keys];

    /// <summary>Who has come with the last answer. The next call refills the set.</summary>
    public HashSet<int> Added => Difference(addEntities, viewEntities, viewEntities2);

    public HashSet<int> Removed => Difference(removedEntities, viewEntities2, viewEntities);

    public Entity? this[int id] => entities.GetValueOrDefault(id);

    /// <summary>Whoever is there already stays where he is.</summary>
    public void Enter(int id, float x, float z)
    {
        // A place that is no number would break the order for all others.
        if (entities.ContainsKey(id) || !float.IsFinite(x) || !float.IsFinite(z))
        {
            return;
        }

        Entity entity = new(id) { Z = z };
        entity.X = xLinks.Add(x, entity);
        entities[id] = entity;
    }

    public void Move(int id, float x, float z) => InternalMove(id, x, z, 0);

    /// <summary>Moves, and asks who is near unless it stayed where it was.</summary>
    /// <param name="all">The zone's own set, not a copy.</param>
    public void Move(int id, float x, float z, float range, out HashSet<int> all, out HashSet<int> added, out HashSet<int> removed)
    {
        InternalMove(id, x, z, range);
        all = viewEntities;
        added = Added;
        removed = Removed;
    }

    public void Refresh(int id, float range)
    {
        if (entities.TryGetValue(id, out Entity? entity))
        {
            Find(entity, range);
        }
    }

    public void Refresh(int id, float range, HashSet<int> all, out HashSet<int> added, out HashSet<int> removed)
    {
        Refresh(id, range);
        CopyLastAnswer(all);
        added = Added;
        removed = Removed;
    }

    public virtual void Exit(int id)
    {
        if (entities.Remove(id, out Entity? entity))
        {
            xLinks.Remove(entity.X);
        }
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    protected void CopyLastAnswer(HashSet<int> into)
    {
        into.Clear();

        // SPEED: UnionWith would box the enumerator.
        foreach (int id in viewEntities)
        {
            into.Add(id);
        }
    }

    private protected void InternalMove(int id, float x, float z, float range)
    {
        if (!entities.TryGetValue(id, out Entity? entity) || !float.IsFinite(x) || !float.IsFinite(z))
        {
            return;
        }

        bool hasMoved = entity.X.Value != x || entity.Z != z;
        if (hasMoved)
        {
            xLinks.Move(entity.X, x);
            entity.Z = z;
            if (range > 0)
            {
                Find(entity, range);
            }
        }
    }

    private static HashSet<int> Difference(HashSet<int> into, HashSet<int> of, HashSet<int> without)
    {
        into.Clear();
        foreach (int id in of)
        {
            if (!without.Contains(id))
            {
                into.Add(id);
            }
        }

        return into;
    }

    private void Find(Entity entity, float range)
    {
        (viewEntities, viewEntities2) = (viewEntities2, viewEntities);
        viewEntities.Clear();

        // Whoever is within range stands in this strip of the list.
        for (Node? node = entity.X.Right; node is not null && node.Value - entity.X.Value <= range; node = node.Right)
        {
            AddIfNear(entity, node.Entity!, range);
        }

        for (Node? node = entity.X.Left; node?.Entity is not null && entity.X.Value - node.Value <= range; node = node.Left)
        {
            AddIfNear(entity, node.Entity, range);
        }
    }

    private void AddIfNear(Entity entity, Entity other, float range)
    {
        Vector2 way = new(other.X.Value - entity.X.Value, other.Z - entity.Z);
        if (way.LengthSquared() <= range * range)
        {
            viewEntities.Add(other.ID);
        }
    }
}
