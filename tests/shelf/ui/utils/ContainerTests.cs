/*
 * Checks that pooled lists are emptied and handed out again after a frame, and that a priority
 * queue gives its greatest value first.
 */
using QaviFramework;

namespace Tovan.UI.Tests;

public sealed class ContainerTests : FreshWorld
{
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
        // Eight values go into a queue made with 2, so it must grow past that number.
        Array.ForEach(values, queue.Push);
        Assert.Equal(9, queue.Pop());
        // 9 was pushed twice, so one remains after the first Pop.
        Assert.True(queue.Contains(9));
        List<int> rest = [];
        while (queue.Count > 0)
        {
            rest.Add(queue.Pop());
        }

        Assert.Equal([9, 8, 7, 5, 3, 2, 1], rest);
        Assert.False(queue.Contains(9));
    }
}
