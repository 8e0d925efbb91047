using VantorraV2;

namespace Tovan.StateSync;

/// <summary>The client's copy of the match state, kept up to date by the server's snapshots and diffs.</summary>
/// <remarks>Each message marks the fields that the last apply carried. One replicator lives from one snapshot to the next.</remarks>
public sealed partial class GameReplicator
{
    private readonly Game _mGame = new();
    private readonly DiffReader _reader = new();
    private bool _isBroken;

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
}
