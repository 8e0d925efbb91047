/*
 * Checks a dispatcher that carries work from other threads into the frame loop, and some small
 * helpers for boxes, paths and ids. Work given to the dispatcher waits in a queue until the next
 * FrameLoop.RunFrame, which runs it on the thread of that call and settles the tasks of
 * EnqueueAsync.
 */
using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class SystemTests : FreshWorld
{
    [Fact]
    public void Work_from_other_threads_runs_in_the_next_frame()
    {
        MainThreadDispatcher dispatcher = new SceneObject("dispatcher").AddComponent<MainThreadDispatcher>();
        int main = Environment.CurrentManagedThreadId;
        List<int> ran = [];
        Task[] senders = [.. Enumerable.Range(0, 3).Select(thread => Task.Run(() =>
        {
            for (int i = 0; i < 20; i++)
            {
                // Sender and order are both in the number: sender 1 gives 100 to 119. Work that
                // ran on the wrong thread would add -1 instead.
                int number = (thread * 100) + i;
                dispatcher.Enqueue(() => ran.Add(Environment.CurrentManagedThreadId == main ? number : -1));
            }
        }))];
        Task.WaitAll(senders, TestContext.Current.CancellationToken);
        Task failed = dispatcher.EnqueueAsync(static () => throw new InvalidOperationException());
        // This action queues another one while the queue is being worked off.
        Task done = dispatcher.EnqueueAsync(() => dispatcher.Enqueue(() => ran.Add(1000)));
        Assert.Empty(ran);
        FrameLoop.RunFrame(0.02);
        // Three senders with 20 each make 60, and the 1000 queued during the frame still runs in
        // that same frame, as the last. The action that threw did not stop the others.
        Assert.Equal(61, ran.Count);
        Assert.Equal(1000, ran[^1]);
        // Senders may mix with one another, but the work of a single sender keeps its order.
        Assert.Equal(Enumerable.Range(100, 20), ran.Where(static n => n / 100 == 1));
        Assert.True(failed.IsFaulted && done.IsCompletedSuccessfully);
    }

    /// <summary>
    /// Contains measures round the object's own position, whatever Centre says. A size of 2 reaches
    /// from -1 to 1 at scale 1 and from -2 to 2 at scale 2, with the edge counted as inside.
    /// </summary>
    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(1, 1.01f, false)]
    [InlineData(2, 2, true)]
    public void A_point_is_in_a_box_around_its_object(float scale, float x, bool inside)
    {
        SceneObject holder = new("box");
        holder.Transform.LocalScale = new System.Numerics.Vector3(scale);
        BoxCollider box = holder.AddComponent<BoxCollider>();
        box.Size = new System.Numerics.Vector3(2);
        box.Centre = new System.Numerics.Vector3(5, 0, 0);
        Assert.Equal(inside, Physics3DHelper.Contains(box, new System.Numerics.Vector3(x, 0, 0)));
        Assert.Equal("box", holder.FullPath());
    }

    /// <summary>
    /// The id after the largest uint is 0, without an overflow error.
    /// </summary>
    [Fact]
    public void Numbers_of_things_start_again_after_the_last() => Assert.Equal(0u, Toolkit.IncreaseId(uint.MaxValue));
}
