namespace Tovan.Engine.Sound;

/// <summary>A single sound that an event adds when one of its parameters comes into a range, such as a backfire.</summary>
internal sealed record SoundCue(int Parameter, float From, float To, string Event)
{
    public bool Covers(float value) => value >= From && value <= To;
}
