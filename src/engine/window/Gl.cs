using System.Runtime.InteropServices;
using Raylib_cs;
using Silk.NET.OpenGL;

namespace Tovan.Engine.Drawing;

/// <summary>OpenGL on the window's context, for what the window library does not offer.</summary>
public static class Gl
{
    private static readonly string[] s_softwareNames = ["llvmpipe", "softpipe", "SwiftShader", "Software Rasterizer", "Basic Render"];

    /// <summary>Null while no window is open: then nothing is drawn and nobody may touch the graphics card.</summary>
    public static GL Api { get; private set; } = null!;

    public static bool IsReady => Api is not null;

    /// <summary>There is no graphics card: the processor draws, and every pixel is dear.</summary>
    public static bool IsSoftware { get; private set; }

    /// <summary>Counts the windows opened so far: what was made for an earlier one is gone with it.</summary>
    public static int Generation { get; private set; }

    internal static void Load()
    {
        nint library = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);
        Generation++;
        Api = GL.GetApi(name => NativeLibrary.TryGetExport(library, "glad_" + name, out nint pointer) ? Marshal.ReadIntPtr(pointer) : 0);
        DrawPass.Forget();
        IsSoftware = IsNoCard(Api.GetStringS(StringName.Renderer));
    }

    /// <summary>The name that OpenGL gives is that of a program, not of a graphics card.</summary>
    public static bool IsNoCard(string name) => s_softwareNames.Any(program => name.Contains(program, StringComparison.OrdinalIgnoreCase));

    internal static void Unload() => Api = null!;
}
