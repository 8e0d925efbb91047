using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One place for news of a match. It shows one line at a time, those that matter most first.</summary>
public sealed class GameTipQueue(RectTransform place)
{
    // Lower levels matter more; among equals the older one is first.
    private readonly List<GameTipItem> _queue = [];

    public int Count() => _queue.Count;

    public GameTipItem? Top() => _queue.Count > 0 ? _queue[0] : null;

    /// <summary>What shows now gives way to news that matter as much or more.</summary>
    public void Push(GameTipItem item)
    {
        if (Top() is { } top && top.Data.Level >= item.Data.Level)
        {
            Pop();
        }

        // Who presses a button again hears it once.
        _queue.RemoveAll(waiting => waiting != Top() && waiting.SaysTheSame(item));
        int next = _queue.FindIndex(waiting => waiting.Data.Level > item.Data.Level);
        _queue.Insert(next < 0 ? _queue.Count : next, item);
    }

    public void Clear()
    {
        while (_queue.Count > 0)
        {
            Pop();
        }
    }

    internal void Update(float dt)
    {
        for (int i = _queue.Count - 1; i > 0; i--)
        {
            if (!_queue[i].Wait(dt))
            {
                _queue.RemoveAt(i);
            }
        }

        if (Top() is { } top && !top.Show(place, dt))
        {
            Pop();
        }
    }

    private void Pop()
    {
        _queue[0].Remove();
        _queue.RemoveAt(0);
    }
}
