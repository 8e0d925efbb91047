using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>Who looks, and at what: a camera or the sun while one picture is gathered.</summary>
public sealed class SceneView
{
    /// <summary>Metres around a box from which the opening before the subject reaches it.</summary>
    private Vector3 _opening;

    public Frustum Frustum;

    /// <summary>Distances, and with them detail, are measured from here, for the sun as well.</summary>
    public Vector3 Eye;

    public Vector3 Forward;
    public int LayerMask;
    public bool IsShadow;

    /// <summary>Pixels that one metre covers at a distance of one metre.</summary>
    public float PixelsPerMetre;

    public float MeshDetail = 1;

    /// <summary>What is smaller on the picture is left out.</summary>
    public float LeastPixels = 1.2f;

    /// <summary>Absent for the sun, and when the eye is too far away to be in its place.</summary>
    public Subject? Subject
    {
        get;
        set
        {
            field = value;
            _opening = new Vector3(value?.ReachSeenFrom(Eye) ?? 0);
        }
    }

    /// <summary>The box may stand between the eye and the subject.</summary>
    public bool MayHideSubject(in Bounds box) =>
        Subject is { } subject && new Bounds(box.Centre, box.Extents + _opening).IsHitByRay(Eye, subject.At - Eye, out float lengths) && lengths < 1;

    public bool Sees(in Bounds box) => Frustum.Sees(box);

    public bool Sees(Vector3 centre, float radius) => Frustum.Sees(new Bounds(centre, new Vector3(radius)));

    /// <summary>Which of a mesh's levels to draw for its size on the screen; -1 for one too small to matter.</summary>
    public int LevelFor(Vector3 centre, float radius, int levels)
    {
        float distance = MathF.Max(Vector3.Distance(centre, Eye), 0.5f);
        float pixels = radius * PixelsPerMetre / distance;
        if (pixels < LeastPixels)
        {
            return -1;
        }

        pixels *= MeshDetail;
        int level = pixels > 70 ? 0 : pixels > 24 ? 1 : pixels > 9 ? 2 : 3;
        return Math.Min(IsShadow ? level + 1 : level, levels - 1);
    }
}
