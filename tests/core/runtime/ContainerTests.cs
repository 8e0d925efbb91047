/*
 * Pins down the small containers of the core: an observable value, a ring buffer, the static pools
 * and the chained cursors. Most tests drive one container through a short sequence and compare the
 * full list of results, so the order of the calls is part of what is checked. The pools are static
 * and keep what they are given, so the pool tests depend on what was released last.
 */
using Tovan.Core.Pool;
using Tovan.Core.Utils;

namespace Tovan.Core.Tests;

public sealed class ContainerTests : FreshWorld
{
    /// <summary>
    /// Works without being assigned, as a struct does. It must not become readonly, or changes
    /// would no longer reach the field.
    /// </summary>
    private Observable<int> _speed;

    [Fact]
    public void A_value_tells_real_changes_and_later_listeners_see_the_newest()
    {
        List<string> heard = [];
        _speed.OnChanged += () => heard.Add("changed");
        _speed.OnChangedTo += value =>
        {
            heard.Add($"to {value}");
            // Setting 9 again inside the nested call is no change, which ends the recursion.
            _speed.Value = 9;
        };
        _speed.OnChangedFromTo += (old, value) => heard.Add($"{old} to {value}");
        _speed.Value = 0;
        Assert.Empty(heard);
        _speed.Value = 5;
        // The nested change to 9 runs through all three listeners before the outer one goes on.
        // The outer call then reports its own old value, 0, with the newest value, 9.
        Assert.Equal(["changed", "to 5", "changed", "to 9", "5 to 9", "0 to 9"], heard);
        Assert.Equal(9, (int)_speed);
    }

    [Fact]
    public void A_full_ring_loses_what_lies_at_the_other_end()
    {
        CircularBuffer<int> ring = new(3);
        foreach (int item in (int[])[1, 2, 3, 4])
        {
            ring.PushBack(item);
        }

        Assert.Equal((true, 3, 2, 4), (ring.IsFull, ring.Count, ring.PeekFront(), ring.PeekBack()));
        // The ring holds 2, 3, 4. Pushing 0 at the front drops 4 from the back.
        ring.PushFront(0);
        Assert.Equal([0, 2, 3], [ring.PopFront(), ring.PopFront(), ring.PopFront()]);

        using LogLines log = new();
        // On an empty ring these four calls return the default and log one error apiece instead of
        // throwing.
        Assert.Equal([0, 0, 0, 0], [ring.PopFront(), ring.PopBack(), ring.PeekFront(), ring.PeekBack()]);
        Assert.Equal(4, log.Errors.Count(static line => line.Contains("Circular buffer is empty!")));
        Assert.True(ring.IsEmpty);
    }

    [Fact]
    public void Pooled_collections_come_back_empty_with_their_room_the_last_one_first()
    {
        List<Guid> a = FastListPool<Guid>.Get();
        List<Guid> b = FastListPool<Guid>.Get();
        a.AddRange(new Guid[1000]);
        FastListPool<Guid>.Release(a);
        // Both pool names lead to the same stack, so b, released last, comes out first.
        FastCollectionPool<List<Guid>, Guid>.Release(b);
        Assert.Same(b, FastListPool<Guid>.Get());
        using (FastListPool<Guid>.Get(out List<Guid> again))
        {
            Assert.Same(a, again);
            Assert.Equal((0, true), (again.Count, again.Capacity >= 1000));
        }

        // The end of the using block has put the list back, so it can be taken again.
        Assert.Same(a, FastListPool<Guid>.Get());
        Assert.Equal(0, Allocations.Of(static () =>
        {
            using (FastHashSetPool<int>.Get(out HashSet<int> set))
            {
                set.Add(1);
            }
        }));
    }

    [Fact]
    public void Pooled_objects_come_back_as_they_were_given_back()
    {
        RingHolder holder = FastGenericPool<RingHolder>.Get();
        holder.Number = 5;
        FastGenericPool<RingHolder>.Release(holder);
        // This pool resets nothing: the 5 is still there, and clearing is up to the user.
        Assert.Equal(5, FastGenericPool<RingHolder>.Get().Number);
        Assert.Throws<ArgumentNullException>(() => FastGenericPool<RingHolder>.Release(null!));
    }

    [Fact]
    public void Cursors_filter_and_convert_the_keys_of_a_map_and_start_again()
    {
        Dictionary<string, int> map = new() { ["a.x"] = 1, ["b.y"] = 2, ["a.z"] = 3 };
        using FilterEnumerator<string> own = new(map.Keys.GetEnumerator(), static key => key.StartsWith("a."));
        using TransformEnumerator<string, string> cut = new(own, static key => key[2..]);
        for (int run = 0; run < 2; run++)
        {
            List<string> found = [];
            while (cut.MoveNext())
            {
                found.Add(cut.Current);
            }

            Assert.Equal(["x", "z"], found);
            // After the end both cursors still hold their last item.
            Assert.Equal(("a.z", "z"), (own.Current, cut.Current));
            // Resetting the outer cursor also rewinds the filter and the key enumerator beneath
            // it.
            cut.Reset();
        }
    }

    private sealed class RingHolder
    {
        public int Number;
    }
}
