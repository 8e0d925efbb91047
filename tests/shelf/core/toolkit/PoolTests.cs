/*
 * Checks that pooled things come back fit for use: network buffers, copies of a template under a
 * key, and entries of a list. Each test takes something out, gives it back and takes it again,
 * expecting the same instance in a clean state. A further test fills the bytes of a protobuf field
 * without touching the value it shared.
 */
using Google.Protobuf;
using SceneToolkit;
using Tovan.Engine;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class PoolTests : FreshWorld
{
    [Fact]
    public void A_buffer_comes_back_empty()
    {
        NetworkBuffer buffer = NetworkBufferPool.Shared.Get();
        buffer.WriteBlittable(1);
        NetworkBufferPool.Shared.Return(buffer);
        Assert.Same(buffer, NetworkBufferPool.Shared.Get());
        // The same buffer returns with its position at 0 and the written byte cleared, so nothing
        // of the earlier message is left to read.
        Assert.Equal((0, 0), (buffer.Position, buffer[0]));
    }

    [Fact]
    public void Filling_a_messages_bytes_leaves_other_messages_alone()
    {
        ByteString shared = ByteString.CopyFrom(1, 2, 3);
        ByteString field = shared;
        // The segment starts at 1 and is 2 long, so 8 and 9 are taken. The field held the very
        // ByteString that shared holds, 3 bytes long, and the ref lets the field get another one
        // while shared keeps its length.
        ProtobufHacker.UnSafeCopyTo(ref field, new ArraySegment<byte>([7, 8, 9, 10], 1, 2));
        Assert.Equal(ByteString.CopyFrom(8, 9), field);
        Assert.Equal(3, shared.Length);
    }

    [Fact]
    public void Copies_of_a_template_are_switched_or_told_as_they_come_and_go()
    {
        SceneObject template = new("coin");
        // The manager has to stand in the scene before its static methods are used.
        new SceneObject("pools").AddComponent<GameObjectPoolManager>();
        using LogLines log = new();
        Assert.True(GameObjectPoolManager.Create("coin", template, maxPoolSize: 1));
        // The key is taken, so the call fails with an error and the first pool stays.
        Assert.False(GameObjectPoolManager.Create("coin", template));
        Assert.Equal("coin,instanceId:coin already exist!", Assert.Single(log.Errors));

        SceneObject a = GameObjectPoolManager.Get("coin")!;
        SceneObject b = GameObjectPoolManager.Get("coin")!;
        GameObjectPoolManager.Release("coin", a);
        GameObjectPoolManager.Release("coin", b);
        GameObjectPoolManager.Release("star", template);
        FrameLoop.RunFrame(0.02);
        // With room for one, a is kept but switched off and b, the surplus, is destroyed. No pool
        // is called "star", so what was released to it, here the template, is destroyed too.
        Assert.Equal((true, false, false, false), (a, a.ActiveSelf, b, template));
        Assert.Same(a, GameObjectPoolManager.Get("coin"));
        Assert.True(a.ActiveSelf);

        SceneObject told = new("told", typeof(Told));
        GameObjectPoolManager.Create(1, told);
        Assert.True(GameObjectPoolManager.Get(1, out Told? copy));
        GameObjectPoolManager.Release(1, copy!.SceneObject);
        // A copy with an IPoolObject is told through OnGet and OnRelease instead of being
        // switched, so it stays active after its release.
        Assert.Equal(("got back", true), (copy.Story, copy.SceneObject.ActiveSelf));
        // Two such components on one template are refused, since Create then returns false.
        told.AddComponent<Told>();
        Assert.False(GameObjectPoolManager.Create(2, told));
    }

    [Fact]
    public void Idle_list_entries_are_parked()
    {
        SceneObject parking = new("parking");
        SceneObject holder = new("list");
        // Kept inactive until template and hidden are set, so nothing that runs on activation
        // finds them empty.
        holder.SetActive(false);
        EasyGameObjectPool pool = holder.AddComponent<EasyGameObjectPool>();
        pool.template = new SceneObject("entry");
        pool.hidden = parking.Transform;
        holder.SetActive(true);
        SceneObject entry = pool.Get();
        Assert.Null(entry.Transform.Parent);
        pool.Release(entry);
        // A released entry is switched off and hung below the parking object; the next Get hands
        // out the same one, active again.
        Assert.Equal((false, parking.Transform), (entry.ActiveSelf, entry.Transform.Parent));
        Assert.Same(entry, pool.Get());
        Assert.True(entry.ActiveSelf);
    }

    private sealed class Told : Component, IPoolObject
    {
        [Transient]
        public string Story { get; private set; } = "";

        public void OnGet() => Story += "got ";

        public void OnRelease() => Story += "back";
    }
}
