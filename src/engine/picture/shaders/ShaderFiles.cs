using System.Text;

namespace Tovan.Engine.Picture;

/// <summary>Reads the shaders of content/shaders and puts the shared part in front of each.</summary>
internal static class ShaderFiles
{
    private const string Shared = "shared.glsl";
    private const string PartnerMark = "// With ";

    /// <summary>Both stages of a shader. The second line of a fragment file may name another shader whose vertex file it uses.</summary>
    public static bool TryRead(string name, ShaderVariant variant, out string vertex, out string fragment)
    {
        vertex = fragment = "";
        string? shared = ReadFile(Shared);
        string? fragmentText = ReadFile(name + ".frag");
        if (shared is null || fragmentText is null)
        {
            return false;
        }

        string? vertexText = ReadFile(PartnerOf(fragmentText) ?? name + ".vert");
        if (vertexText is null)
        {
            return false;
        }

        vertex = Join("VERTEX", shared, vertexText, variant);
        fragment = variant.IsDepthOnly ? "#version 330\nvoid main() {}\n" : Join("FRAGMENT", shared, fragmentText, variant);
        return true;
    }

    private static string? PartnerOf(string fragment)
    {
        int line = fragment.IndexOf('\n') + 1;
        ReadOnlySpan<char> second = fragment.AsSpan(line);
        second = second[..Math.Max(0, second.IndexOf('\n'))].TrimEnd();
        return second.StartsWith(PartnerMark) ? second[PartnerMark.Length..].TrimEnd('.').ToString() : null;
    }

    private static string Join(string stage, string shared, string own, ShaderVariant variant)
    {
        StringBuilder text = new("#version 330\n");
        text.Append("#define ").Append(stage).Append('\n');
        text.Append("#define SHADOW_TAPS ").Append(variant.ShadowTaps).Append('\n');
        if (variant.GradesInside)
        {
            text.Append("#define GRADES_INSIDE\n");
        }

        if (variant.HasEffects)
        {
            text.Append("#define EFFECTS\n");
        }

        if (variant.OnlyKind is { } kind)
        {
            text.Append("#define ONLY_KIND ").Append(kind).Append('\n');
        }

        if (variant.IsSameSize)
        {
            text.Append("#define SAME_SIZE\n");
        }

        if (variant.HasPrints)
        {
            text.Append("#define HAS_PRINTS\n");
        }

        if (variant.Opens)
        {
            text.Append("#define OPENS\n");
        }

        text.Append("#define GROUND_").Append(variant.Ground.ToString().ToUpperInvariant()).Append('\n');

        // Each file counts its lines from 1, so that the driver's messages lead to the right place.
        return text.Append("#line 1 0\n").Append(shared).Append("\n#line 1 1\n").Append(own).ToString();
    }

    private static string? ReadFile(string file)
    {
        string path = Assets.InstalledFile("shaders", file);
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }
}
