using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Gives a beam of light the same width on the screen however far it is, and lets it end at the label above it.</summary>
internal sealed class LightBeam
{
    /// <summary>Metres, as long as no label says how high.</summary>
    private const float UsualHeight = 600;

    // Metres: it never vanishes, nor reaches into space.
    private const float LeastHeight = 30;
    private const float MostHeight = 2000;

    private Camera? _camera;

    /// <param name="angle">Degrees of the beam's half width.</param>
    /// <param name="offset">Metres added to its height.</param>
    public void Scale(Transform beam, Vector3 foot, RectTransform? label, float angle, float offset)
    {
        if (!_camera)
        {
            _camera = Camera.Main;
        }

        if (!_camera)
        {
            return;
        }

        float level = Vectors.Flat(foot - _camera.Transform.Position).Length();
        float width = 2 * level * MathF.Tan(angle * MathEx.DegreesToRadians);
        beam.LocalScale = new Vector3(width, HeightBelow(label, level, foot.Y) + offset is var height && height > LeastHeight ? MathF.Min(height, MostHeight) : LeastHeight, width);
    }

    private float HeightBelow(RectTransform? label, float level, float foot)
    {
        if (!label)
        {
            return UsualHeight;
        }

        // The label's place is in the interface's own units; its share of the picture is not.
        float share = label.Root is RectTransform { Rect.Size.Y: > 0 } whole ? label.AnchoredPosition.Y / whole.Rect.Size.Y : 0.5f;
        Vector2 middle = new(_camera!.PictureSize.X / 2, share * _camera.PictureSize.Y);
        _camera.ScreenRay(middle, out Vector3 origin, out Vector3 direction);
        float ahead = Vectors.Flat(direction).Length();
        return ahead > 1e-4f ? origin.Y + (direction.Y / ahead * level) - foot : UsualHeight;
    }
}
