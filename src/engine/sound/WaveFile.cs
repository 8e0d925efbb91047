namespace Tovan.Engine.Sound;

/// <summary>Sound files of 16 bits a sample.</summary>
public static class WaveFile
{
    public static void Save(string file, ReadOnlySpan<float> samples, int channels)
    {
        using BinaryWriter writer = new(File.Create(file));
        int bytes = samples.Length * 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(Wave.Rate);
        writer.Write(Wave.Rate * 2 * channels);
        writer.Write((short)(2 * channels));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        foreach (float sample in samples)
        {
            writer.Write((short)Math.Clamp(MathF.Round(sample * 32767), -32768, 32767));
        }
    }
}
