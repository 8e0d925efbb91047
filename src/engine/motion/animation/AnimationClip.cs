namespace Tovan.Engine.Motion;

/// <summary>A named piece of motion: curves for the nodes below an animator, and signals.</summary>
[ContentRecord]
public sealed class AnimationClip
{
    private float _length;

    public string Name { get; set; } = "";

    /// <summary>Seconds; without one of its own as long as its longest curve or latest signal.</summary>
    public float Length
    {
        get
        {
            float length = _length;
            if (length <= 0)
            {
                foreach (ClipTrack track in Tracks)
                {
                    length = Math.Max(length, track.Curve.EndTime);
                }

                foreach (ClipSignal signal in Signals)
                {
                    length = Math.Max(length, signal.At);
                }
            }

            return length;
        }

        set => _length = value;
    }

    public bool Loops { get; set; }

    /// <summary>The clip that follows at its end; without one the last picture stays.</summary>
    public string Next { get; set; } = "";

    public List<ClipTrack> Tracks { get; set; } = [];

    public List<ClipSignal> Signals { get; set; } = [];
}
