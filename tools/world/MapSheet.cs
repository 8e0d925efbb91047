using System.Numerics;
using SkiaSharp;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.World;

namespace Tovan.WorldTool;

/// <summary>Draws a square of the land as players see it on their maps: soft relief, clear roads, rocks as they stand.</summary>
/// <param name="middle">Of the square.</param>
/// <param name="side">Metres.</param>
/// <param name="isDark">For maps that lie over the desert itself, where a bright one would drown.</param>
internal sealed class MapSheet(Vector2 middle, float side, int pixels, bool isDark = false)
{
    private static readonly Vector3 s_darkLow = new(0.10f, 0.16f, 0.19f);
    private static readonly Vector3 s_darkHigh = new(0.44f, 0.52f, 0.50f);

    /// <summary>How bright the bright land is, from its shadows to its crests.</summary>
    private const float DullestLand = 0.42f;
    private const float BrightestLand = 0.92f;

    private static readonly Vector3 s_toLight = Vector3.Normalize(new Vector3(-1, 1.0f, 1));
    private static readonly Vector3 s_low = new(0.80f, 0.60f, 0.42f);
    private static readonly Vector3 s_high = new(0.97f, 0.84f, 0.63f);
    private static readonly SKColor s_track = new(0xFF8A5F3C);
    private static readonly SKColor s_roadEdge = new(0xFF6B4630);
    private static readonly SKColor s_road = new(0xFFFFF6E2);

    /// <summary>JPEG or PNG, as the file's name says.</summary>
    public void Write(string file)
    {
        using SKBitmap ground = Ground();
        using SKSurface surface = SKSurface.Create(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        SKCanvas canvas = surface.Canvas;
        canvas.DrawBitmap(ground, 0, 0, SKSamplingOptions.Default);
        canvas.Scale(pixels / side, -pixels / side);
        canvas.Translate((side / 2) - middle.X, -(side / 2) - middle.Y);
        DrawRoads(canvas, isTrack: true, s_track, wider: 0);
        DrawRoads(canvas, isTrack: false, s_roadEdge, wider: 14);
        DrawRoads(canvas, isTrack: false, s_road, wider: 0);
        foreach (Thing thing in WorldLand.Things.OrderByDescending(static t => t.Place.Z))
        {
            DrawThing(canvas, thing);
        }

        if (isDark)
        {
            Darken(surface);
            DrawRoads(canvas, isTrack: true, s_track, wider: 0);
            DrawRoads(canvas, isTrack: false, s_road, wider: 0);
        }

        using SKImage image = surface.Snapshot();
        using SKData data = image.Encode(file.EndsWith(".jpg", StringComparison.Ordinal) ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png, 86);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, data.ToArray());
    }

    /// <summary>Keeps only how bright everything is, in the colours of a night.</summary>
    private static void Darken(SKSurface surface)
    {
        Vector3 slope = (s_darkHigh - s_darkLow) / (BrightestLand - DullestLand);
        Vector3 start = s_darkLow - (slope * DullestLand);
        using SKColorFilter night = SKColorFilter.CreateColorMatrix(
        [
            0.30f * slope.X, 0.59f * slope.X, 0.11f * slope.X, 0, start.X,
            0.30f * slope.Y, 0.59f * slope.Y, 0.11f * slope.Y, 0, start.Y,
            0.30f * slope.Z, 0.59f * slope.Z, 0.11f * slope.Z, 0, start.Z,
            0, 0, 0, 1, 0,
        ]);
        using SKPaint paint = new() { ColorFilter = night };
        using SKImage bright = surface.Snapshot();
        surface.Canvas.Save();
        surface.Canvas.ResetMatrix();
        surface.Canvas.DrawImage(bright, 0, 0, SKSamplingOptions.Default, paint);
        surface.Canvas.Restore();
    }

    private SKBitmap Ground()
    {
        SKBitmap bitmap = new(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Opaque));
        byte[] rgba = new byte[pixels * pixels * 4];
        float metres = side / pixels;
        Parallel.For(0, pixels, row =>
        {
            for (int column = 0; column < pixels; column++)
            {
                float x = middle.X + ((column + 0.5f) * metres) - (side / 2);
                float z = middle.Y + (side / 2) - ((row + 0.5f) * metres);
                Vector3 colour = ColourAt(x, z, metres) * 255;
                int at = ((row * pixels) + column) * 4;
                rgba[at] = (byte)Math.Clamp(colour.X, 0, 255);
                rgba[at + 1] = (byte)Math.Clamp(colour.Y, 0, 255);
                rgba[at + 2] = (byte)Math.Clamp(colour.Z, 0, 255);
                rgba[at + 3] = 255;
            }
        });
        System.Runtime.InteropServices.Marshal.Copy(rgba, 0, bitmap.GetPixels(), rgba.Length);
        return bitmap;
    }

    private static Vector3 ColourAt(float x, float z, float metres)
    {
        Land land = WorldLand.Land;
        float height = land.HeightAt(x, z);
        Vector3 normal = land.NormalAt(x, z, MathF.Max(6, metres * 1.5f));
        Vector3 colour = Vector3.Lerp(s_low, s_high, Math.Clamp((height + 25) / 90, 0, 1));
        Vector4 kind = land.Relief!.GroundAt(x + (45 * Noise.At(x / 90, z / 90)), z + (45 * Noise.At((x / 90) + 9, z / 90)));
        colour = Vector3.Lerp(colour, kind.AsVector3(), Land.Rise(0.3f, 0.6f, kind.W) * 0.8f);

        // Flat colours in a few lights read better under icons than a smooth relief; a fine line every 20 metres tells the height.
        float light = Vector3.Dot(normal, s_toLight) / s_toLight.Y;
        float shade = 0.80f + (0.10f * Land.Rise(0.78f, 0.86f, light)) + (0.10f * Land.Rise(0.95f, 1.02f, light)) + (0.08f * Land.Rise(1.10f, 1.18f, light));
        float slope = MathF.Max(0.02f, MathF.Sqrt(1 - (normal.Y * normal.Y)));
        float toLine = MathF.Abs((height / 20) - MathF.Round(height / 20)) * 20 / slope;
        return colour * (toLine < metres * 0.55f ? shade * 0.955f : shade);
    }

    private static void DrawRoads(SKCanvas canvas, bool isTrack, SKColor colour, float wider)
    {
        foreach (RoadLine line in WorldLand.Land.Roads.Roads.Where(l => l.Road.IsTrack == isTrack))
        {
            float width = isTrack ? 9 : line.Road.Name.Length == 0 ? 15 : Math.Max(24, line.Road.HalfWidth * 3.4f);
            using SKPaint paint = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width + wider, Color = colour, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
            if (isTrack)
            {
                paint.PathEffect = SKPathEffect.CreateDash([34, 22], 0);
            }

            using SKPath path = Outline(line.Points);
            canvas.DrawPath(path, paint);
        }
    }

    private static void DrawThing(SKCanvas canvas, Thing thing)
    {
        Vector2 at = Vectors.OnMap(thing.Place);
        using SKPaint paint = new() { IsAntialias = true };
        if (thing.IsLandmark)
        {
            DrawRock(canvas, paint, thing, at);
        }
        else if (thing.Mesh.Contains("House") || thing.Mesh.Contains("FuelStop"))
        {
            canvas.Save();
            canvas.Translate(at.X, at.Y);
            canvas.RotateDegrees(-thing.Turn.Y);
            paint.Color = new SKColor(0xFF7C3F28);
            canvas.DrawRect(-8, -8, 16, 16, paint);
            paint.Color = thing.Mesh.Contains("House") ? new SKColor(0xFFF7E7CB) : new SKColor(0xFFE0552E);
            canvas.DrawRect(-6, -6, 12, 12, paint);
            canvas.Restore();
        }
        else if (thing.Mesh.Contains("Palm"))
        {
            paint.Color = new SKColor(0xFF5D7F3C);
            canvas.DrawCircle(at.X, at.Y, 9, paint);
        }
        else if (thing.Mesh.Contains("Pool"))
        {
            paint.Color = new SKColor(0xFF3F93A8);
            canvas.DrawCircle(at.X, at.Y, thing.Scale.X * 0.8f, paint);
        }
        else if (thing.Mesh.Contains("Bridge"))
        {
            paint.Color = new SKColor(0xFFC23B22);
            canvas.DrawCircle(at.X, at.Y, 13, paint);
        }
    }

    /// <summary>Rocks throw a short shadow to the south-east, and have a light top.</summary>
    private static void DrawRock(SKCanvas canvas, SKPaint paint, Thing thing, Vector2 at)
    {
        float radius = thing.Scale.X * (thing.Mesh.Contains("Butte") ? 0.72f : 0.34f);
        Vector2[] corners = new Vector2[19];
        for (int i = 0; i < corners.Length; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / (corners.Length - 1));
            corners[i] = at + (new Vector2(cos, sin) * (radius * (1 + (0.5f * Noise.At((cos * 1.1f) + at.X, (sin * 1.1f) + at.Y)))));
        }

        using SKPath shape = Outline(corners);
        canvas.Save();
        canvas.Translate(thing.Scale.Y * 0.16f, -thing.Scale.Y * 0.16f);
        paint.Color = new SKColor(70, 38, 24, 110);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
        paint.Color = new SKColor(0xFFA65F3E);
        canvas.DrawPath(shape, paint);
        canvas.Save();
        canvas.Translate(at.X, at.Y);
        canvas.Scale(0.70f);
        canvas.Translate(-at.X - (radius * 0.10f), -at.Y + (radius * 0.10f));
        paint.Color = new SKColor(0xFFD8946A);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
    }

    private static SKPath Outline(Vector2[] points)
    {
        using SKPathBuilder path = new();
        path.MoveTo(points[0].X, points[0].Y);
        foreach (Vector2 point in points)
        {
            path.LineTo(point.X, point.Y);
        }

        return path.Detach();
    }
}
