using System.Numerics;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Engine.Picture;

/// <summary>Water that is not there: far off, hot flat ground mirrors the sky and what stands before it, and gives way to whoever drives there.</summary>
/// <remarks>The ground marks in the picture's alpha where that happens (ground.frag); mirage.frag then lays the picture from above the horizon there, upside down.</remarks>
internal static class Mirage
{
    /// <summary>Rise of the sight line up to which something is mirrored, and of the strip itself; mirage.vert has the same.</summary>
    private const float MirroredRise = 0.3f;
    private const float StripRise = 0.06f;

    /// <summary>Metres above the ground from which one sees it.</summary>
    private const float HighestEye = 9;

    private const int Sectors = 32;

    /// <summary>Metres ahead where hot ground is looked for.</summary>
    private static readonly float[] s_looks = [150, 300, 500, 900];

    private static readonly Material s_material = new("mirage");

    /// <summary>Whether the camera may see one: all else would be work for nothing.</summary>
    public static bool IsAhead(Land land, SceneView view)
    {
        if (view.Eye.Y - land.HeightAt(view.Eye.X, view.Eye.Z) > HighestEye)
        {
            return false;
        }

        Vector2 ahead = Vectors.OnMap(Vectors.Normalise(Vectors.Flat(view.Forward)));
        foreach (float metres in s_looks)
        {
            Vector2 at = Vectors.OnMap(view.Eye) + (ahead * metres);
            if (IsSalt(land, at) || land.Roads.Nearest(at.X, at.Y) is { IsTrack: false, Distance: < 12 })
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>After all that stands behind it. Expects blending to be on.</summary>
    public static void Draw(Camera camera, CameraPicture picture, ShaderVariant variant)
    {
        // The rows of the picture in which the horizon lies, and what is to be mirrored above it.
        Transform eye = camera.Transform;
        float half = picture.Height / 2f;
        float rowsPerRise = half / MathF.Tan(camera.FieldOfView * MathEx.DegreesToRadians / 2);
        float tilt = MathF.Max(MathF.Abs(eye.Up.Y), 0.3f);
        float horizon = half - (eye.Forward.Y / tilt * rowsPerRise);
        float lean = MathF.Abs(eye.Right.Y) / tilt * picture.Width / 2;
        int low = (int)Math.Clamp(horizon - lean - 2, 0, picture.Height);

        // Towards the picture's sides a rise takes more rows, and still more when the camera looks down.
        const float lookingDown = 1.4f;
        float sides = MathF.Sqrt(1 + MathF.Pow(picture.Width / 2f / rowsPerRise, 2)) * lookingDown;
        int high = (int)Math.Clamp(horizon + lean + (MirroredRise * rowsPerRise * sides), 0, picture.Height);
        if (high <= low || horizon + lean < 0 || horizon - lean - (StripRise * rowsPerRise) > picture.Height)
        {
            return;
        }

        // The copy is made when it is first needed, and takes the place of whatever was bound.
        s_material.SetTexture("uPicture", picture.CopyRows(low, high));
        WorldRenderer.BindShared();
        GL gl = Gl.Api;
        gl.Disable(EnableCap.DepthTest);
        gl.BlendFuncSeparate(BlendingFactor.OneMinusDstAlpha, BlendingFactor.DstAlpha, BlendingFactor.One, BlendingFactor.Zero);
        FullScreen.Draw(s_material, variant, PrimitiveType.TriangleStrip, 2 * (Sectors + 1));
        gl.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        gl.Enable(EnableCap.DepthTest);
    }

    private static bool IsSalt(Land land, Vector2 at) => land.Relief?.GroundAt(at.X, at.Y) is { Z: > 0.72f, W: > 0.3f };
}
