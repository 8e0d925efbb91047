namespace Tovan.Engine.Sound;

/// <summary>A volume that many sounds share, such as music or the interface.</summary>
public sealed class SoundBus
{
    /// <summary>The bus that all others run into.</summary>
    public const string MasterPath = "bus:/";

    private static readonly SoundBus[] s_all =
    [
        new(MasterPath), new("bus:/BGM"), new("bus:/Engine"), new("bus:/Game"), new("bus:/Ui"), new("bus:/Vocals"), new("bus:/SidechainSound"),
    ];

    private float _volume = 1;

    private SoundBus(string path) => Path = path;

    public static ReadOnlySpan<SoundBus> All => s_all;

    public static SoundBus Master => s_all[0];

    public string Path { get; }

    /// <summary>0 is silent, 1 as it was made. It may be set every frame: the mix glides there.</summary>
    public float Volume
    {
        get => _volume;
        set => _volume = value > 0 ? MathF.Min(value, 4) : 0;
    }

    /// <summary>Where the mix has glided to.</summary>
    internal float Heard { get; set; } = 1;

    public static SoundBus? Find(string path)
    {
        // SPEED: no delegate, since fades look their bus up in every frame.
        foreach (SoundBus bus in s_all)
        {
            if (bus.Path == path)
            {
                return bus;
            }
        }

        return null;
    }

    internal static void Reset()
    {
        foreach (SoundBus bus in s_all)
        {
            bus._volume = bus.Heard = 1;
        }
    }
}
