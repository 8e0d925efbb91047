/*
 * Checks in which order Spares hands out, keeps and destroys its objects, and that a list from
 * LoanedLists is emptied before it is lent again.
 */
namespace Tovan.Engine.Tests.Pools;

public class PoolTests
{
    [Fact]
    public void The_last_object_back_is_the_first_out_and_overflow_is_destroyed_after_its_release()
    {
        List<string> said = [];
        int made = 0;
        Spares<string> pool = new(() => $"{++made}", s => said.Add($"get {s}"), s => said.Add($"release {s}"), s => said.Add($"destroy {s}"), maxIdle: 2);
        string[] all = [pool.Get(), pool.Get(), pool.Get()];
        said.Clear();
        foreach (string one in all)
        {
            pool.Release(one);
        }

        // The tuple is evaluated from left to right, so the count is read before Get takes one
        // out.
        Assert.Equal((2, "2"), (pool.CountInactive, pool.Get()));
        pool.Clear();
        // 1 and 2 fill the two idle places, so 3 is destroyed. Get takes 2, the last one kept,
        // which leaves 1 for Clear.
        Assert.Equal(["release 1", "release 2", "release 3", "destroy 3", "get 2", "destroy 1"], said);
    }

    [Fact]
    public void Pooled_collections_come_back_empty()
    {
        List<int> first;
        using (LoanedLists<int>.Get(out first))
        {
            first.Add(1);
        }

        Assert.Same(first, LoanedLists<int>.Get());
        Assert.Empty(first);
        // Taken without a using block, so it has to be given back by hand.
        LoanedLists<int>.Release(first);
    }
}
