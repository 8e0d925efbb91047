/*
 * Keeps exponentially weighted statistics without storing samples: each Add shifts the mean and
 * then derives variance and deviation from the same difference.
 */
namespace Tovan.StateSync;

/// <summary>A running mean and deviation that forgets old values.</summary>
public sealed class ExponentialMovingAverage(int window)
{
    private readonly double alpha = 2.0 / (window + 1);
    private bool initialized;

    public double Value { get; private set; }

    public double Variance { get; private set; }

    public double StandardDeviation { get; private set; }

    public void Add(double value)
    {
        if (!initialized)
        {
            // The first value becomes the mean as it is; blending it with 0 would pull the mean
            // down.
            Value = value;
            initialized = true;
            return;
        }

        double difference = value - Value;
        Value += alpha * difference;
        // With a window of 3 alpha is 0.5: after 0, adding 2 gives mean 1, variance 0.5 * (0 + 0.5
        // * 4) = 1 and deviation 1.
        Variance = (1 - alpha) * (Variance + (alpha * difference * difference));
        StandardDeviation = Math.Sqrt(Variance);
    }

    public void Reset()
    {
        initialized = false;
        Value = Variance = StandardDeviation = 0;
    }
}
