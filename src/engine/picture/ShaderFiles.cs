using System.Text;

namespace Tovan.Engine.Picture;

/// <summary>Reads the shaders of content/shaders and puts the shared part in front of each.</summary>
internal static class ShaderFiles
{
    private const string Shared = "shared.glsl";

    private static readonly string? s_folder = FindFolder();

    /// <summary>The whole source of one stage; null when a file is missing.</summary>
    public static string? Read(string file, ShaderVariant variant)
    {
        if (s_folder is null || !File.Exists(Path.Combine(s_folder, file)) || !File.Exists(Path.Combine(s_folder, Shared)))
        {
            return null;
        }

        StringBuilder source = new("#version 330\n");
        source.Append(file.EndsWith(".frag", StringComparison.Ordinal) ? "#define FRAGMENT\n" : "#define VERTEX\n");
        source.Append("#define SHADOW_TAPS ").Append(variant.ShadowTaps).Append('\n');
        if (variant.GradesInside)
        {
            source.Append("#define GRADES_INSIDE\n");
        }

        if (variant.IsDepthOnly)
        {
            source.Append("#define DEPTH_ONLY\n");
        }

        // Each file counts its lines from 1, so that the driver's messages lead to the right place.
        source.Append("#line 1 0\n").Append(File.ReadAllText(Path.Combine(s_folder, Shared)));
        source.Append("\n#line 1 1\n").Append(File.ReadAllText(Path.Combine(s_folder, file)));
        return source.ToString();
    }

    private static string? FindFolder()
    {
        for (DirectoryInfo? at = new(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            string folder = Path.Combine(at.FullName, "content", "shaders");
            if (Directory.Exists(folder))
            {
                return folder;
            }
        }

        return null;
    }
}
