namespace Tovan.Vantorra.Car;

/// <summary>A kick for the camera: rises from 0, passes its peak, comes back and ends by itself.</summary>
public abstract class CurveBase
{
    protected CurveBase(DebugData data) => (id, type) = (data.id, data.type);

    public string? id { get; }

    public string? type { get; }

    /// <summary>Seconds since it began.</summary>
    public float timer { get; private set; }

    /// <summary>Seconds after which it has ended; 0 for a curve without a shape.</summary>
    public float timeUpperLimit { get; protected init; }

    /// <summary>The value that has been handed out so far.</summary>
    public float lastOffset { get; private set; }

    /// <summary>Goes on in time and tells by how much the value changed.</summary>
    public ValidValue IncrementOffset(float deltaTime)
    {
        timer += deltaTime;
        float value = timer > timeUpperLimit ? 0 : ValueAt(timer, deltaTime);
        float change = value - lastOffset;
        lastOffset = value;
        return new ValidValue(timer <= timeUpperLimit, change);
    }

    protected abstract float ValueAt(float time, float deltaTime);
}
