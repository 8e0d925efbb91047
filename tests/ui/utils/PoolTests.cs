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

    private sealed class Ticket : IRefPool
    {
        public int Number { get; set; }

        public void Recycle() => Number = 0;
    }
}
