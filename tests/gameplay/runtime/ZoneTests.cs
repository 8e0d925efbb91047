using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamePlay.Common.AOI;

namespace Tovan.Vantorra.GamePlay.Tests;

public sealed class ZoneTests : FreshWorld
{
    [Fact]
    public void A_zone_names_those_in_range_and_who_came_and_went()
    {
        Zone zone = new();
        zone.Enter(0, 0, 0);
        zone.Enter(1, 3, 4);
        zone.Enter(2, 4, 4);
        zone.Enter(3, 0, 0);
        zone.Enter(3, 900, 900);

        zone.Refresh(0, 5);
        Assert.Equal([1, 3], zone.Added.Order());

        // It stays where it is: nobody is asked, so nobody is new.
        zone.Move(0, 0, 0, 500, out HashSet<int> all, out _, out _);
        Assert.Equal([1, 3], all.Order());

        zone.Exit(3);
        zone.Move(0, 1, 0, 5, out all, out HashSet<int> added, out HashSet<int> removed);
        Assert.Equal([1, 2], all.Order());
        Assert.Equal([2], added);
        Assert.Equal([3], removed);
    }

    [Fact]
    public void A_crowd_on_the_move_is_found_like_by_looking_at_everybody()
    {
        Random random = new(7);
        Zone zone = new();
        Dictionary<int, Vector2> places = [];
        Vector2 Somewhere() => new(random.Next(-20, 20), random.Next(-20, 20));
        for (int step = 0; step < 3000; step++)
        {
            int id = random.Next(60);
            Vector2 place = Somewhere();
            switch (random.Next(4))
            {
                case 0:
                    zone.Exit(id);
                    places.Remove(id);
                    break;
                case 1:
                    zone.Enter(id, place.X, place.Y);
                    places.TryAdd(id, place);
                    break;
                default:
                    zone.Move(id, place.X, place.Y);
                    if (places.ContainsKey(id))
                    {
                        places[id] = place;
                    }

                    break;
            }

            zone.Enter(100, float.NaN, 0);
            zone.Move(id, float.NaN, 0);
        }

        Assert.Equal(places.Count, zone.Count);
        foreach ((int id, Vector2 place) in places)
        {
            HashSet<int> found = [];
            zone.Refresh(id, 8, found, out _, out _);
            Assert.Equal(places.Where(other => other.Key != id && Vector2.Distance(other.Value, place) <= 8).Select(other => other.Key).Order(), found.Order());
        }
    }

    [Fact]
    public void A_camera_sees_what_is_before_it_and_forgets_what_is_too_far()
    {
        SceneObject eye = new("Eye") { Tag = "MainCamera" };
        eye.AddComponent<Camera>();
        BoundsCullingZone zone = new();
        zone.Enter(1, new Vector3(0, 0, 50));
        zone.Enter(2, new Vector3(0, 0, -50));
        zone.Enter(3, new Vector3(500, 0, 50));

        // Its middle is beside the picture, one corner is not.
        zone.UpdateBounds(3, [.. Enumerable.Repeat(new Vector3(500, 0, 50), 7), new Vector3(2, 0, 50)]);
        HashSet<int> all = [], inside = [], outside = [];
        zone.CheckCulling([1, 2, 3], all, inside, outside);
        Assert.Equal([1, 3], all.Order());
        Assert.Equal([1, 3], inside.Order());

        zone.CheckCulling([1, 2, 3], all, inside, outside);
        Assert.Empty(inside);
        Assert.Empty(outside);

        // Nobody is in range any more, though the first one could still be seen.
        zone.CheckCulling([], all, inside, outside);
        Assert.Empty(all);
        Assert.Equal([1, 3], outside.Order());
    }

    [Fact]
    public void A_pool_hands_out_the_last_one_back_and_forgets_who_waits_too_long()
    {
        List<object> destroyed = [];
        ObjectPool<object> pool = new(static () => new object(), actionOnDestroy: destroyed.Add, maxSize: 2);
        pool.SetExpiration(10);
        object first = pool.Get();
        object second = pool.Get();
        object third = pool.Get();
        pool.Release(first);
        pool.Release(first);
        pool.OnUpdate(6);
        pool.Release(second);
        pool.Release(third);
        Assert.Equal([third], destroyed);
        Assert.Equal((2, 2), (pool.CountAll, pool.CountInactive));

        pool.OnUpdate(4);
        Assert.Single(destroyed);
        pool.OnUpdate(1);
        Assert.Equal([third, first], destroyed);
        Assert.Same(second, pool.Get());
        Assert.Equal(1, pool.CountActive);
    }
}
