namespace Tovan.Vantorra.Services.Waves;

/// <summary>Tone colours of the music: the level of the tone and of its overtones.</summary>
internal static class Instruments
{
    public static ReadOnlySpan<float> Pad => [1, 0.55f, 0.34f, 0.2f, 0.12f, 0.07f, 0.04f, 0.025f];

    public static ReadOnlySpan<float> Pluck => [1, 0.42f, 0.2f, 0.1f, 0.05f];

    public static ReadOnlySpan<float> Bass => [1, 0.5f, 0.22f, 0.1f, 0.04f];

    public static ReadOnlySpan<float> Strings => [1, 0.55f, 0.4f, 0.27f, 0.2f, 0.14f, 0.1f, 0.07f, 0.05f, 0.035f];
}
