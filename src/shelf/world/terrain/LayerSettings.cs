using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>What the layers of the ground are made of, before their pictures are brought together in one.</summary>
public sealed class LayerSettings : DataAsset
{
    /// <summary>Pixels along a side of each layer.</summary>
    public int Resolution { get; set; } = 1024;

    public List<Layer> Layers { get; set; } = [];

    /// <summary>All layers' colours one above the other, the first at the top, as <see cref="TerrainLayers"/> wants them.</summary>
    public Texture StackColours()
    {
        byte[] stack = new byte[Resolution * Resolution * 4 * Layers.Count];
        for (int i = 0; i < Layers.Count; i++)
        {
            Span<byte> place = stack.AsSpan(Resolution * Resolution * 4 * i, Resolution * Resolution * 4);
            byte[] colours = Layers[i].AlbedoTexture?.Scaled(Resolution, Resolution)?.ReadPixels() ?? [];
            Colour tint = Layers[i].Tint;
            for (int at = 0; at < place.Length; at++)
            {
                float part = (at % 4) switch { 0 => tint.R, 1 => tint.G, 2 => tint.B, _ => tint.A };
                place[at] = (byte)((colours.Length > 0 ? colours[at] : byte.MaxValue) * Math.Clamp(part, 0, 1));
            }
        }

        return new Texture(Resolution, Resolution * Layers.Count, stack) { Name = Name, Repeats = true };
    }

    /// <summary>The pictures of one kind of ground.</summary>
    [ContentRecord]
    public sealed class Layer
    {
        public Colour Tint { get; set; } = Colour.White;

        public float NormalStrenth { get; set; } = 1;

        public Texture? AlbedoTexture { get; set; }

        public Texture? NormalTexture { get; set; }

        public Texture? MaskTexture { get; set; }
    }
}
