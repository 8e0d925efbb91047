/*
 * Checks how the toolkit's buffers grow and how its pool and its stored map keep their items.
 * Buffers are used in two steps: GetSpan or GetMemory makes room, then Advance counts what was
 * written. Exact capacities are asserted, so a change to the growth rule shows up here. The map is
 * tested both through its normal methods and with its list filled from outside.
 */
using SceneToolkit;

namespace Tovan.Core.Tests;

public sealed class BufferAndPoolTests : FreshWorld
{
    [Fact]
    public void A_buffer_grows_as_it_is_written_and_refuses_to_count_beyond_its_end()
    {
        NetworkBuffer buffer = new();
        Assert.Equal((1500, 0), (buffer.Capacity, buffer.Position));
        buffer.Advance(1495);
        // 1495 + 6 = 1501 goes beyond 1500. The failed call leaves the position at 1495.
        Assert.Equal("Buffer overflow", Assert.Throws<InvalidOperationException>(() => buffer.Advance(6)).Message);
        // Ten more need 1505, so the capacity doubles to 3000, and the span is all that is left:
        // 3000 - 1495.
        Assert.Equal(1505, buffer.GetSpan(10).Length);
        Assert.Equal((3000, 1495), (buffer.Capacity, buffer.Position));
        NetworkBuffer large = new();
        large.GetMemory(5000);
        // Doubling would give 3000, which is too little, so the request decides.
        Assert.Equal(5000, large.Capacity);

        byte[] bytes = new byte[100];
        // Writing goes on behind the given segment, at 10 + 20 = 30, and the result counts from
        // the start of the array.
        Assert.Equal(new ArraySegment<byte>(bytes, 0, 30), new NetworkBuffer(new ArraySegment<byte>(bytes, 10, 20)).ToArraySegment());
    }

    [Fact]
    public void Plain_values_go_in_and_come_out_in_the_order_of_memory()
    {
        NetworkBuffer buffer = new();
        buffer.WriteBlittable(1);
        buffer.WriteBlittable(2.5f);
        ArraySegment<byte> rest = buffer;
        Assert.Equal([1, 0, 0, 0], rest[..4].ToArray());
        // A read moves the segment forward by the size of the value.
        Assert.Equal(1, NetworkBuffer.ReadBlittable<int>(ref rest));
        Assert.Equal(2.5f, NetworkBuffer.ReadBlittable<float>(ref rest));
        Assert.Equal(0, rest.Count);
        rest = new byte[3];
        Assert.Throws<ArgumentOutOfRangeException>(() => NetworkBuffer.ReadBlittable<int>(ref rest));
        // A failed read takes nothing from the segment.
        Assert.Equal(3, rest.Count);
    }

    [Fact]
    public void Items_get_exactly_the_room_they_ask_for()
    {
        NetworkBuffer<int> buffer = new(2);
        buffer.Write(5);
        buffer.Write(6);
        // Two items are written already, so index 3 of the span is item 5 of the buffer.
        buffer.GetSpan(4)[3] = 9;
        buffer.Advance(4);
        Assert.Equal([5, 6, 0, 0, 0, 9], ((ArraySegment<int>)buffer).ToArray());
        Assert.Equal(6, buffer.Capacity);
    }

    [Fact]
    public void A_plain_pool_gives_the_last_one_first_and_keeps_no_more_than_it_may()
    {
        int made = 0;
        List<int> reset = [];
        Pool<int> pool = new(() => ++made, reset.Add, initialCapacity: 3, maxCapacity: 2);
        // Three items are made up front and handed out from the last. The fourth call finds the
        // pool empty and makes a new one.
        Assert.Equal([3, 2, 1, 4], [pool.Get(), pool.Get(), pool.Get(), pool.Get()]);
        pool.Return(1);
        pool.Return(2);
        pool.Return(3);
        // The third item is beyond the maximum of 2, so it is neither reset nor kept.
        Assert.Equal([1, 2], reset);
        Assert.Equal(2, pool.Count);
    }

    [Fact]
    public void A_stored_map_keeps_its_order_and_finds_the_later_of_two_equal_keys()
    {
        SceneToolkit.SerializableDictionary<string, int> map = new() { { "a", 1 }, { "b", 2 }, { "c", 3 } };
        map["a"] = 4;
        // Setting an existing key moves its entry to the end.
        Assert.Equal(["b 2", "c 3", "a 4"], map.Select(static pair => $"{pair.Key} {pair.Value}"));
        Assert.True(map.Remove("b"));
        Assert.Equal((3, 4), (map["c"], map["a"]));
        Assert.Equal("An element with the same key already exists in the dictionary.", Assert.Throws<ArgumentException>(() => map.Add("a", 0)).Message);
        Assert.Equal("arrayIndex", Assert.Throws<ArgumentException>(() => map.CopyTo(new KeyValuePair<string, int>[2], 1)).Message);

        map.list = [new("k", 1), new("x", 0), new("k", 5)];
        // Rebuilds the lookup from the list, where the later "k" wins. Count still follows the
        // list and gives 3.
        map.OnFilled();
        Assert.Equal((3, 5), (map.Count, map["k"]));
        map.Remove("k");
        Assert.False(map.ContainsKey("k"));
        // Removing "k" took the later entry and the lookup. The earlier entry stays in the list,
        // so Keys still shows it.
        Assert.Equal(["k", "x"], map.Keys);
    }
}
