using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using VantorraV2;

namespace Tovan.StateSync;

/// <summary>The client's copy of the match state, kept up to date by the server's snapshots and diffs.</summary>
/// <remarks>Each message marks the fields that the last apply carried. One replicator lives from one snapshot to the next.</remarks>
public sealed partial class GameReplicator
{
    /// <summary>Every record ends with the marks of the last apply, which are no content.</summary>
    private const int DirtyFields = 100;

    private readonly Game _mGame = new();
    private readonly DiffReader _reader;
    private bool _isBroken;

    public GameReplicator() => _reader = new DiffReader { Count = () => CountElements(_mGame) };

    /// <summary>The same object for the replicator's life.</summary>
    public Game Game() => _mGame;

    /// <summary>Applies a snapshot or a diff. After a fault the copy is half changed: it takes nothing more and must not be used.</summary>
    public DiffError ApplyDiffBuffer(byte[] bytes)
    {
        if (_isBroken)
        {
            return DiffError.NeedsSnapshot;
        }

        _reader.Setup(bytes);
        ApplyDiffGame(_mGame, _reader);
        _isBroken = _reader.Error != DiffError.None;
        return _reader.Error;
    }

    /// <summary>List elements and map values, also those inside others.</summary>
    private static int CountElements(IMessage message)
    {
        int count = 0;
        foreach (FieldDescriptor field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            switch (field.Accessor.GetValue(message))
            {
                case IDictionary map when field.FieldNumber != DirtyFields:
                    count += map.Count + map.Values.OfType<IMessage>().Sum(CountElements);
                    break;
                case IList list:
                    count += list.Count + list.OfType<IMessage>().Sum(CountElements);
                    break;
                case IMessage inner:
                    count += CountElements(inner);
                    break;
            }
        }

        return count;
    }
}
