/*
 * Holds one room member's id, audio flag and last accepted volume, from which talking is worked
 * out on each read.
 */
namespace Tovan.Voice;

/// <summary>Somebody in the player's voice room.</summary>
public sealed class UserData
{
    private const float TalkingFrom = 30;
    private const float LeastChange = 0.01f;

    public string Uid { get; private set; } = "";

    public bool IsAudioAvailable { get; private set; }

    /// <summary>0 to 100.</summary>
    public float TalkingVolume { get; private set; }

    public bool IsTalking => TalkingVolume > TalkingFrom;

    public void SetUid(string uid) => Uid = uid;

    public void SetIsAudioAvailable(bool isAudioAvailable) => IsAudioAvailable = isAudioAvailable;

    public void SetTalkingVolume(float volume)
    {
        // The change is measured from the stored value, so small steps add up: from 30, reports of
        // 30.004 and 30.008 are dropped, while 30.012 is stored and turns IsTalking true.
        if (MathF.Abs(volume - TalkingVolume) >= LeastChange)
        {
            TalkingVolume = volume;
        }
    }
}
