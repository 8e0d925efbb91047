namespace Tovan.Engine;

/// <summary>The microphones that the voice service can use. The silent one only knows the system's own choice.</summary>
public sealed class VoiceDevices
{
    public IReadOnlyList<VoiceDevice> Microphones { get; } = [new VoiceDevice("default", "System default")];

    public VoiceDevice CurrentMicrophone { get; private set; } = new("default", "System default");

    /// <summary>1 is the volume of media, 2 that of calls, 0 leaves it to the system.</summary>
    public int SystemVolumeType { get; set; }

    /// <summary>False when there is no such microphone.</summary>
    public bool TrySetMicrophone(string id)
    {
        foreach (VoiceDevice device in Microphones)
        {
            if (device.Id == id)
            {
                CurrentMicrophone = device;
                return true;
            }
        }

        return false;
    }
}
