/*
 * Turns two stages of the match state into tagged bytes by walking both side by side and writing
 * only what differs. Snapshot and Diff share one path, in which a null earlier stage means that
 * the receiver has nothing yet. Records, lists and maps are each built in the child of the writer
 * at hand, because their length or count goes in front and is known only afterwards. A writer has
 * a single child, so its content must be appended before the next value is begun at that level.
 */
using Google.Protobuf;
using Google.Protobuf.Collections;
using VantorraV2;

namespace Tovan.StateSync;

/// <summary>Writes the match state for clients: all of it as a snapshot, or what changed between two of its stages.</summary>
public sealed partial class StateWriter
{
    private readonly DiffWriter _writer = new();

    /// <summary>
    /// A null before stands for a value the receiver does not have. Callers take an empty writer
    /// afterwards to mean that nothing needs sending.
    /// </summary>
    private delegate void RecordWriter<T>(T? before, T after, DiffWriter writer);

    /// <summary>Every field, zeros and empty lists too: readers go by what was sent.</summary>
    public byte[] Snapshot(Game game) => Write(null, game);

    /// <summary>What leads from one stage to the next; empty when nothing changed.</summary>
    public byte[] Diff(Game before, Game after) => Write(before, after);

    private byte[] Write(Game? before, Game after)
    {
        _writer.Clear();
        WriteGame(before, after, _writer);
        // The writer is reused by the next call, so the result has to be a copy.
        return _writer.ToArray();
    }

    private static void WriteRecord<T>(int index, bool isNew, T? before, T? after, DiffWriter writer, RecordWriter<T> write) where T : class
    {
        if (after is null)
        {
            // With before null, isNew tells a new parent, which must send the field, from a record
            // that was already absent. Length 0 is written only for null, since a record without
            // content is left out below.
            if (isNew || before is not null)
            {
                writer.WriteTag(index, DiffKind.Record);
                writer.WriteULong(0);
            }

            return;
        }

        // SPEED: stages share what has not changed between them.
        if (ReferenceEquals(before, after))
        {
            // An object changed in place while both stages hold it would go unsent.
            return;
        }

        write(before, after, writer.BeginNested());
        if (!writer.NestedIsEmpty)
        {
            writer.WriteTag(index, DiffKind.Record);
            writer.EndNested();
        }
    }

    private static void WriteList<T>(int index, RepeatedField<T>? before, RepeatedField<T> after, DiffWriter writer, RecordWriter<T> write)
        where T : class, IMessage
    {
        DiffWriter changes = writer.BeginNested();
        int count = 0;
        for (int i = 0; i < after.Count; i++)
        {
            // Elements are compared by position, so removing one from the middle resends those
            // behind it that now differ.
            T? old = before is not null && i < before.Count ? before[i] : null;
            write(old, after[i], changes.BeginNested());
            if (!changes.NestedIsEmpty)
            {
                changes.WriteTag(i, DiffKind.Record);
                changes.EndNested();
                count++;
            }
        }

        EndList(index, before?.Count, after.Count, count, writer);
    }

    private static void WriteList<T>(
        int index, RepeatedField<T>? before, RepeatedField<T> after, DiffWriter writer, Action<DiffWriter, T> write, int kind)
        where T : struct
    {
        DiffWriter changes = writer.BeginNested();
        int count = 0;
        for (int i = 0; i < after.Count; i++)
        {
            // Past the old end the comparison is with the default, which the reader fills in
            // itself: from [5] to [5, 0, 7] sends length 3 and one change, index 2.
            T old = before is not null && i < before.Count ? before[i] : default;
            if (!EqualityComparer<T>.Default.Equals(old, after[i]))
            {
                changes.WriteTag(i, kind);
                write(changes, after[i]);
                count++;
            }
        }

        EndList(index, before?.Count, after.Count, count, writer);
    }

    private static void EndList(int index, int? countBefore, int countAfter, int changes, DiffWriter writer)
    {
        // A null countBefore equals no number, not even 0, so a new list is announced even when
        // empty.
        if (countBefore == countAfter && changes == 0)
        {
            return;
        }

        writer.WriteTag(index, DiffKind.List);
        writer.WriteULong((uint)countAfter);
        writer.WriteULong((uint)changes);
        // Unlike a record, a list body has no byte length in front; the reader relies on the
        // number of changes.
        writer.AppendNested();
    }

    private static void WriteMap<T>(int index, MapField<int, T>? before, MapField<int, T> after, DiffWriter writer, RecordWriter<T> write)
        where T : class, IMessage
    {
        DiffWriter entries = writer.BeginNested();
        int count = 0;
        foreach ((int key, T value) in after)
        {
            T? old = null;
            before?.TryGetValue(key, out old);
            if (ReferenceEquals(old, value))
            {
                continue;
            }

            write(old, value, entries.BeginNested());
            if (!entries.NestedIsEmpty)
            {
                // The key goes out while the value still waits in the child, giving the order key,
                // length, value.
                entries.WriteLong(key);
                entries.EndNested();
                count++;
            }
        }

        if (count > 0 || before is null)
        {
            writer.WriteTag(index, DiffKind.Map);
            writer.WriteULong(DiffKind.Upsert);
            writer.WriteULong((uint)count);
            writer.WriteULong(DiffKind.Varint);
            writer.WriteULong(DiffKind.Record);
            writer.AppendNested();
        }

        if (before is null)
        {
            return;
        }

        // A body has one operation, so removals are an entry of their own.
        entries = writer.BeginNested();
        count = 0;
        foreach ((int key, _) in before)
        {
            if (!after.ContainsKey(key))
            {
                entries.WriteLong(key);
                count++;
            }
        }

        if (count > 0)
        {
            writer.WriteTag(index, DiffKind.Map);
            writer.WriteULong(DiffKind.Remove);
            writer.WriteULong((uint)count);
            // Only the key kind follows here, as the reader expects a value kind for upserts
            // alone.
            writer.WriteULong(DiffKind.Varint);
            writer.AppendNested();
        }
    }
}
