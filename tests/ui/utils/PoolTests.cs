using QaviFramework;

namespace Tovan.UI.Tests;

public sealed class PoolTests : FreshWorld
{
    [Fact]
    public void Objects_come_back_from_their_type_and_only_once()
    {
        RefPool.ClearAll();
        Ticket ticket = RefPool.Get<Ticket>();
        ticket.Number = 4;
        Assert.True(RefPool.Put(ticket));
        Assert.False(RefPool.Put(ticket));
        Assert.Same(ticket, RefPool.Get<Ticket>());
        Assert.Equal(0, ticket.Number);

        using LogLines log = new();
        Assert.Null(RefPool.Get(typeof(string)));
        Assert.Equal("引用类型'System.String'无效。", Assert.Single(log.Errors));
    }

    [Fact]
    public void Lists_of_a_frame_are_taken_back_after_it()
    {
        List<int> first = AutoListPool<int>.Get();
        Assert.NotSame(first, AutoListPool<int>.Get());
        first.Add(1);
        Engine.FrameLoop.RunFrame(0.02);
        Assert.Empty(first);
        Assert.Same(first, AutoListPool<int>.Get());
    }

    [Fact]
    public void The_greatest_comes_first()
    {
        PriorityQueue<int> queue = new(2);
        int[] values = [5, 1, 9, 3, 9, 7, 2, 8];
        Array.ForEach(values, queue.Push);
        Assert.Equal(9, queue.Pop());
        Assert.True(queue.Contains(9));
        List<int> rest = [];
        while (queue.Count > 0)
        {
            rest.Add(queue.Pop());
        }

        Assert.Equal([9, 8, 7, 5, 3, 2, 1], rest);
        Assert.False(queue.Contains(9));
    }

    private sealed class Ticket : IRefPool
    {
        public int Number { get; set; }

        public void Recycle() => Number = 0;
    }
}
