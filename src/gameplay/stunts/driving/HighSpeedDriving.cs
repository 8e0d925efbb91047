namespace Vantorra.Logic.GoodGood;

/// <summary>Holding a high speed, graded by the speed.</summary>
public sealed class HighSpeedDriving : MultiplyScorer
{
    private readonly float[] _held = new float[3];
    private readonly float[] _pausedUntil = new float[3];

    /// <summary>km/h of each grade.</summary>
    public List<float> Speeds = [140, 200, 300];

    public float Seconds = 5;

    public float PauseSeconds = 5;

    public override void OnUpdate(float dt)
    {
        // From the top, so that a grade silences those below it.
        for (int i = Math.Min(Speeds.Count, _held.Length) - 1; i >= 0; i--)
        {
            if (Now < _pausedUntil[i])
            {
                continue;
            }

            _held[i] = Car.SpeedInHour >= Speeds[i] ? _held[i] + dt : 0;
            if (_held[i] >= Seconds)
            {
                Array.Clear(_held, 0, i + 1);
                Array.Fill(_pausedUntil, Now + PauseSeconds, 0, i + 1);
                RequestExecute(i + 1);
            }
        }
    }
}
