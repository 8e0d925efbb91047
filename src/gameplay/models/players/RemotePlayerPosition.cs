using Tovan.StateSync;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The states of one car that have arrived but are not shown yet, oldest first.</summary>
public sealed class RemotePlayerPosition : BaseObject<RemotePlayerPosition, PushPositionInfo>
{
    /// <summary>Twelve seconds at ten states a second. Nobody takes any while the world loads, and old ones are of no use then.</summary>
    private const int LongestQueue = 120;

    public readonly Queue<RemotePosition> BufferPositions = new();

    /// <summary>A copy of the newest state; never one of the queue.</summary>
    public readonly RemotePosition latestPos = new();

    public RemotePosition GetLatestPos() => latestPos;

    protected override void FromPb(PushPositionInfo message)
    {
        for (int i = 0; i < message.Positions.Count; i++)
        {
            RemotePosition state = RemotePosition.Get();
            state.From(message.Positions[i]);
            BufferPositions.Enqueue(state);
            latestPos.Copy(state);
        }

        while (BufferPositions.Count > LongestQueue)
        {
            BufferPositions.Dequeue().Release();
        }

        Updated();
    }
}
