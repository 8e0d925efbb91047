using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <summary>The sound of all wheels on one kind of ground.</summary>
public sealed class WheelSoundPlayer(AudioEmitter emitter)
{
    public AudioEmitter Emitter => emitter;

    public float Slip { get; set; }

    public int WheelsCount { get; set; }

    /// <summary>m/s.</summary>
    public float speed { get; set; }

    /// <summary>Brings the sound in line; without wheels it fades out.</summary>
    public void Apply()
    {
        if (WheelsCount == 0)
        {
            if (emitter.State is not (SoundState.Stopped or SoundState.Stopping))
            {
                emitter.Stop();
            }

            return;
        }

        if (!emitter.IsPlaying || emitter.State == SoundState.Stopping)
        {
            emitter.Play();
        }

        emitter.SetParameter("Slip", Slip);
        emitter.SetParameter("Speed", speed);
    }

    public void Reset() => (Slip, WheelsCount, speed) = (0, 0, 0);
}
