using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;

namespace Tovan.Terrain;

/// <summary>Tells the frames a second of the last seconds, while it moves over the land if that is wanted.</summary>
public sealed class Performance : Component
{
    private const float KeptSeconds = 8;
    private const int WantedFrameRate = 60;

    private float _sum;

    public Vector3 Beginning { get; set; }

    /// <summary>Metres a second.</summary>
    public Vector3 Speed { get; set; }

    /// <summary>Metres from the beginning after which it jumps back.</summary>
    public float Distance { get; set; }

    public bool AutoMove { get; set; }

    /// <summary>Seconds of each frame, the oldest first.</summary>
    public Queue<float> Times { get; } = [];

    public float FramesPerSecond => _sum > 0 ? Times.Count / _sum : 0;

    protected override void OnStarted()
    {
        Window.TargetFrameRate = WantedFrameRate;
        if (AutoMove)
        {
            Transform.Position = Beginning;
        }
    }

    protected override void OnFrame()
    {
        if (AutoMove)
        {
            Transform.LocalPosition += Speed * Clock.DeltaTime;
            if (Vector3.Distance(Transform.Position, Beginning) > Distance)
            {
                Transform.Position = Beginning;
            }
        }

        Times.Enqueue(Clock.DeltaTime);
        _sum += Clock.DeltaTime;
        while (_sum > KeptSeconds && Times.TryDequeue(out float oldest))
        {
            _sum -= oldest;
        }

        DebugDraw.Print($"FPS: {FramesPerSecond:0}");
    }
}
