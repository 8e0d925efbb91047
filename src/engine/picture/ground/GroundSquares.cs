using System.Collections.Concurrent;
using System.Numerics;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>The squares of a land that are built or being built. Worker threads build them; the coarser square stands in meanwhile.</summary>
public sealed class GroundSquares(Land land, Vector3 toSun)
{
    /// <summary>Layers of the tables on the graphics card.</summary>
    public const int MostSquares = 256;

    public static readonly int Workers = Math.Max(1, Environment.ProcessorCount - 2);

    private readonly Dictionary<(int Level, int Column, int Row), GroundSquare> _squares = [];
    private readonly ConcurrentQueue<GroundSquare> _built = new();
    private readonly ConcurrentBag<GroundTables> _spareTables = [];
    private readonly Stack<int> _freeLayers = new(Enumerable.Range(0, MostSquares));
    private int _building;

    /// <summary>Squares that workers have before them; more than there are workers keeps them busy while frames are long.</summary>
    public int MostAtOnce { get; set; } = Workers;

    public Land Land => land;

    public Vector3 ToSun => toSun;

    /// <summary>Those whose shadows lie on these squares.</summary>
    public ShadeCaster[] ShadeCasters { get; } = land.ShadeCasters;

    /// <summary>False while squares that were asked for are still on their way.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>True when a square was refused because all layers are in use.</summary>
    public bool IsFull { get; private set; }

    public long Frame { get; private set; }

    public void BeginFrame()
    {
        Frame++;
        IsComplete = true;
        IsFull = false;
    }

    /// <summary>The square; it is asked for when it is not there yet.</summary>
    public GroundSquare? Find(int level, int column, int row)
    {
        if (_squares.TryGetValue((level, column, row), out GroundSquare? square))
        {
            square.LastUsed = Frame;
            IsComplete &= square.IsReady;
            return square;
        }

        IsComplete = false;
        if (_building >= MostAtOnce)
        {
            return null;
        }

        if (_freeLayers.Count <= _building && !DropOldest())
        {
            IsFull = true;
            return null;
        }

        square = new GroundSquare { Level = level, Column = column, Row = row, LastUsed = Frame };
        _squares.Add((level, column, row), square);
        _building++;
        ThreadPool.UnsafeQueueUserWorkItem(static work => work.Squares.Build(work.Square), (Squares: this, Square: square), preferLocal: false);
        return square;
    }

    /// <summary>Takes over what the workers have finished.</summary>
    public void TakeBuilt(int most, Action<int, GroundTables> upload)
    {
        while (most-- > 0 && _built.TryDequeue(out GroundSquare? square))
        {
            _building--;
            if (square.Built is not { } tables)
            {
                _squares.Remove((square.Level, square.Column, square.Row));
                continue;
            }

            square.Layer = _freeLayers.Pop();
            square.Built = null;
            upload(square.Layer, tables);
            _spareTables.Add(tables);
        }
    }

    private void Build(GroundSquare square)
    {
        try
        {
            GroundTables tables = _spareTables.TryTake(out GroundTables? spare) ? spare : new GroundTables();
            tables.Build(land, square, toSun, ShadeCasters);
            square.Built = tables;
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }

        _built.Enqueue(square);
    }

    /// <summary>Gives up the square that was not looked at for longest; false when all are in use.</summary>
    private bool DropOldest()
    {
        GroundSquare? oldest = null;
        foreach (GroundSquare square in _squares.Values)
        {
            if (square.IsReady && square.LastUsed < Frame - 1 && (oldest is null || square.LastUsed < oldest.LastUsed))
            {
                oldest = square;
            }
        }

        if (oldest is null)
        {
            return false;
        }

        _squares.Remove((oldest.Level, oldest.Column, oldest.Row));
        _freeLayers.Push(oldest.Layer);
        return true;
    }
}
