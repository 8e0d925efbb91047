using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The four wheels of a car by their corner, which the names of their objects tell. Of two at one corner the later one counts.</summary>
public readonly struct Corners<T> where T : Component
{
    public Corners(IReadOnlyList<T> wheels)
    {
        for (int i = 0; i < wheels.Count; i++)
        {
            T wheel = wheels[i];
            if (!wheel)
            {
                continue;
            }

            string name = wheel.Name;
            if (name.Contains("FL", StringComparison.Ordinal))
            {
                FrontLeft = wheel;
            }
            else if (name.Contains("FR", StringComparison.Ordinal))
            {
                FrontRight = wheel;
            }
            else if (name.Contains("BL", StringComparison.Ordinal) || name.Contains("RL", StringComparison.Ordinal))
            {
                BackLeft = wheel;
            }
            else if (name.Contains("BR", StringComparison.Ordinal) || name.Contains("RR", StringComparison.Ordinal))
            {
                BackRight = wheel;
            }
        }
    }

    public T? FrontLeft { get; }

    public T? FrontRight { get; }

    public T? BackLeft { get; }

    public T? BackRight { get; }
}
