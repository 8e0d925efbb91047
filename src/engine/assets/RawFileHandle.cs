using System.Text;

namespace Tovan.Engine;

/// <summary>A file of the content as it is.</summary>
public sealed class RawFileHandle
{
    private readonly GameTask _end = new();
    private byte[]? _data;

    internal RawFileHandle(AssetStore store, string location)
    {
        Store = store;
        Location = location;
    }

    public string Location { get; }

    public bool IsDone => _end.IsDone;

    internal AssetStore Store { get; }

    public GameTaskAwaiter GetAwaiter() => _end.GetAwaiter();

    /// <summary>Null when there is no such file.</summary>
    public byte[]? GetRawFileData() => _data;

    public string? GetRawFileText() => _data is null ? null : Encoding.UTF8.GetString(Encoding.UTF8.Preamble.SequenceEqual(_data.AsSpan(0, Math.Min(3, _data.Length))) ? _data.AsSpan(3) : _data);

    public void Release() => _data = null;

    internal void Finish()
    {
        _data = Store.ReadBytes(Location);
        _end.Complete();
    }
}
