namespace Tovan.Engine.Interface;

/// <summary>The sizes of all rows of a list and their running sums: any offset is found in a few steps, also among ten thousand rows.</summary>
internal sealed class RowSizes
{
    private float[] _sizes = [];

    // Partial sums as a binary indexed tree, 1-based.
    private double[] _sums = [0];

    public int Count { get; private set; }

    public float Total => (float)Sum(Count);

    public float this[int index]
    {
        get => _sizes[index];
        set
        {
            float by = value - _sizes[index];
            if (by == 0)
            {
                return;
            }

            _sizes[index] = value;
            for (int i = index + 1; i <= Count; i += i & -i)
            {
                _sums[i] += by;
            }
        }
    }

    /// <summary>Keeps the sizes of rows that remain; new ones get the guess.</summary>
    public void SetCount(int count, float guess)
    {
        if (count > _sizes.Length)
        {
            Array.Resize(ref _sizes, Math.Max(count, _sizes.Length * 2));
            _sums = new double[_sizes.Length + 1];
        }

        for (int i = Count; i < count; i++)
        {
            _sizes[i] = guess;
        }

        Count = count;
        Array.Clear(_sums);
        for (int i = 1; i <= count; i++)
        {
            _sums[i] += _sizes[i - 1];
            int parent = i + (i & -i);
            if (parent <= count)
            {
                _sums[parent] += _sums[i];
            }
        }
    }

    /// <summary>Where a row begins.</summary>
    public float StartOf(int index) => (float)Sum(Math.Clamp(index, 0, Count));

    /// <summary>The row at an offset, kept within the list.</summary>
    public int IndexAt(float offset)
    {
        int at = 0;
        double rest = offset;
        for (int step = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Count + 1); step > 0; step >>= 1)
        {
            if (at + step <= Count && _sums[at + step] <= rest)
            {
                at += step;
                rest -= _sums[at];
            }
        }

        return Math.Clamp(at, 0, Math.Max(0, Count - 1));
    }

    private double Sum(int count)
    {
        double sum = 0;
        for (int i = count; i > 0; i -= i & -i)
        {
            sum += _sums[i];
        }

        return sum;
    }
}
