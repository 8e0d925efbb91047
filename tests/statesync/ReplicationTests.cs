using System.Diagnostics;
using Google.Protobuf;
using Google.Protobuf.Collections;
using Google.Protobuf.Reflection;
using VantorraV2;

namespace Tovan.StateSync.Tests;

/// <summary>The replica follows the server's state, and nothing that arrives can harm it.</summary>
public class ReplicationTests
{
    private const int MarksField = 100;

    /// <summary>More runs by hand: set VANTORRA_RUNS.</summary>
    private static readonly int s_runs = int.TryParse(Environment.GetEnvironmentVariable("VANTORRA_RUNS"), out int runs) ? runs : 300;

    [Fact]
    public void The_replica_equals_the_source_after_every_diff_and_marks_just_what_changed()
    {
        StateWriter writer = new();
        for (int seed = 0; seed < s_runs; seed++)
        {
            StateTrees trees = new(seed);
            Game source = new();
            trees.Change(source, 0.8);
            GameReplicator replicator = new();
            Assert.Equal(DiffError.None, replicator.ApplyDiffBuffer(writer.Snapshot(source)));
            AssertSame(source, replicator.Game(), seed);

            for (int step = 0; step < 8; step++)
            {
                Game before = source.Clone();
                trees.Change(source, 0.3);
                StateTrees.ClearMarks(replicator.Game());
                Assert.Equal(DiffError.None, replicator.ApplyDiffBuffer(writer.Diff(before, source)));
                AssertMarks(before, source, replicator.Game(), seed);
                AssertSame(source, replicator.Game(), seed);
            }
        }
    }

    [Fact]
    public void Damaged_bytes_end_in_an_error_and_the_replica_then_waits_for_a_snapshot()
    {
        StateWriter writer = new();
        int refused = 0;
        for (int seed = 0; seed < s_runs * 10; seed++)
        {
            Random random = new(seed);
            StateTrees trees = new(seed % 20);
            Game source = new();
            trees.Change(source, 0.7);
            byte[] bytes = writer.Snapshot(source);
            for (int hits = random.Next(1, 6); hits > 0; hits--)
            {
                bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
            }

            if (random.Next(3) == 0)
            {
                bytes = bytes[..random.Next(bytes.Length)];
            }

            GameReplicator replicator = new();
            long allocated = GC.GetAllocatedBytesForCurrentThread();
            DiffError error = replicator.ApplyDiffBuffer(bytes);
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocated, 0, 200_000_000);
            if (error != DiffError.None)
            {
                refused++;
                Assert.Equal(DiffError.NeedsSnapshot, replicator.ApplyDiffBuffer([]));
            }
        }

        Assert.True(refused > s_runs);
    }

    [Fact]
    public void A_state_may_change_for_ever_but_not_grow_for_ever()
    {
        GameReplicator replica = new();
        StateWriter writer = new();
        Game empty = new() { GameData = new GameData() };
        Game full = new() { GameData = new GameData { CarPackStateList = { new int[6000] } } };
        Game fuller = new() { GameData = new GameData { CarPackStateList = { new int[6000] }, NeutralStateList = { new bool[6000] } } };
        Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(writer.Snapshot(empty)));
        for (int i = 0; i < 5; i++)
        {
            Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(writer.Diff(empty, full)));
            Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(writer.Diff(full, empty)));
        }

        Assert.Equal(DiffError.None, replica.ApplyDiffBuffer(writer.Diff(empty, full)));
        Assert.Equal(DiffError.TooLarge, replica.ApplyDiffBuffer(writer.Diff(full, fuller)));
    }

    /// <summary>Bytes of the server, and what they leave in the match's data.</summary>
    [Theory]
    [InlineData("12 02 0A 06", DiffError.None, 3)] // field 2 a record of two bytes: room 3
    [InlineData("12 00", DiffError.None, null)] // length 0: no record
    [InlineData("12 04 0A 06 0A 08", DiffError.None, 4)] // twice: the later one stays
    [InlineData("12 08 80 14 0A 06 53 01 02 03", DiffError.Truncated, null)] // an unknown number of four bytes, one missing
    [InlineData("12 05 55 02 07 07 0A", DiffError.Truncated, null)] // an unknown run of bytes, then a tag without its value
    [InlineData("12 06 55 02 07 07 0A 06", DiffError.None, 3)] // the same, whole
    [InlineData("12 0D 56 05 02 09 02 11 04 0A 06 80 1C 0A 08", DiffError.None, 4)] // an unknown list of two changes, and a value without bytes
    [InlineData("12 7F 0A 06", DiffError.Truncated, null)] // a record longer than the bytes
    [InlineData("12 0B 4E FF FF FF FF 07 00 0A 06 0A 06", DiffError.TooLarge, null)] // a list of two thousand million
    [InlineData("12 05 4E 01 01 29 02", DiffError.BadLength, null)] // a change beyond the list's end
    [InlineData("1F 08 88 04 01 02 01 07 02 00", DiffError.Truncated, null)] // a map of two players in sight, one missing
    [InlineData("12 08 88 C6 01 02 03 01 02 04", DiffError.Truncated, null)] // an unknown map that loses three, one missing
    [InlineData("12 07 56 05 03 09 02 11 04", DiffError.Truncated, null)] // an unknown list of three changes, one missing
    public void Bytes_mean_what_the_server_says(string hex, DiffError expected, int? room)
    {
        GameReplicator replicator = new();
        Assert.Equal(expected, replicator.ApplyDiffBuffer(Convert.FromHexString(hex.Replace(" ", ""))));
        if (expected == DiffError.None)
        {
            Assert.Equal(room, replicator.Game().GameData?.Rid);
        }
    }

    /// <summary>A map that nobody knows: two thousand million entries that take no bytes.</summary>
    [Fact]
    public void What_takes_no_bytes_takes_no_time()
    {
        byte[] map = Convert.FromHexString("88C60102FFFFFFFF0700");
        Stopwatch watch = Stopwatch.StartNew();
        Assert.Equal(DiffError.None, new GameReplicator().ApplyDiffBuffer([.. Enumerable.Repeat(map, 100).SelectMany(static bytes => bytes)]));
        Assert.True(watch.Elapsed.TotalSeconds < 20);
    }

    [Theory]
    [InlineData("00", 0L)]
    [InlineData("01", -1L)]
    [InlineData("03", -2L)]
    [InlineData("FF FF FF FF FF FF FF FF FF 01", long.MinValue)]
    [InlineData("FE FF FF FF FF FF FF FF FF 01", long.MaxValue)]
    public void Whole_numbers_keep_all_their_bits(string hex, long expected)
    {
        DiffReader reader = new(new ReadOnlyByteBuffer(Convert.FromHexString(hex.Replace(" ", ""))));
        Assert.Equal(expected, reader.ReadLong());
        Assert.Equal(DiffError.None, reader.Error);
    }

    private static void AssertSame(Game source, Game replica, int seed)
    {
        Game copy = replica.Clone();
        StateTrees.ClearMarks(copy);
        Assert.True(source.Equals(copy), $"seed {seed}");
    }

    /// <summary>Compares two stages through descriptors, and their difference with the marks of the replica, down to the last element.</summary>
    private static void AssertMarks(IMessage? before, IMessage after, IMessage replica, int seed)
    {
        MapField<int, bool> marks = (MapField<int, bool>)after.Descriptor.FindFieldByNumber(MarksField).Accessor.GetValue(replica);
        foreach (FieldDescriptor field in after.Descriptor.Fields.InFieldNumberOrder())
        {
            if (field.FieldNumber == MarksField)
            {
                continue;
            }

            object? old = before is null ? null : field.Accessor.GetValue(before);
            bool changed = before is null || !Equals(old, field.Accessor.GetValue(after));
            Assert.True(marks.ContainsKey(field.FieldNumber) == changed, $"seed {seed}, {field.FullName}");
            Dictionary<object, IMessage> olds = StateTrees.Nested(old);
            Dictionary<object, IMessage> copies = StateTrees.Nested(field.Accessor.GetValue(replica));
            foreach ((object place, IMessage now) in StateTrees.Nested(field.Accessor.GetValue(after)))
            {
                AssertMarks(olds.GetValueOrDefault(place), now, copies[place], seed);
            }
        }
    }
}
