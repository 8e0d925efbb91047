using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay.Common.AOI;

/// <summary>A zone that also tells which of those nearby the main camera sees.</summary>
public class CullingZone : Zone
{
    /// <summary>Metres.</summary>
    private const float Far = 1000;

    /// <summary>Degrees by which more is seen than shown, so that nothing appears at the picture's edge.</summary>
    private const float WiderView = 3;

    private readonly Dictionary<int, Vector3> transforms = [];
    private readonly HashSet<int> insideEntities = [];
    private readonly HashSet<int> outsideEntities = [];
    private readonly List<int> seenEntities = [];

    /// <summary>Metres behind the camera from which is looked: what is beside it counts as seen.</summary>
    protected virtual float StepBack => 5;

    /// <summary>Whoever is there already keeps his place.</summary>
    public void Enter(int id, Vector3 position)
    {
        Enter(id, position.X, position.Z);
        transforms.TryAdd(id, position);
    }

    /// <summary>Moves it for the camera only; those nearby are looked for at its old place.</summary>
    public void Move(int id, Vector3 position) => transforms[id] = position;

    public void MoveWithAOI(int id, Vector3 position)
    {
        Move(id, position.X, position.Z);
        Move(id, position);
    }

    /// <param name="all">Gets those who are near.</param>
    public void MoveWithAOI(int id, float range, Vector3 position, HashSet<int> all)
    {
        InternalMove(id, position.X, position.Z, range);
        CopyLastAnswer(all);
        Move(id, position);
    }

    public override void Exit(int id)
    {
        base.Exit(id);
        transforms.Remove(id);
    }

    /// <summary>Looks which of the targets are seen.</summary>
    /// <param name="all">Gets those that are seen.</param>
    /// <param name="inside">Gets those that were not seen at the last call.</param>
    /// <param name="outside">Gets those that are not seen any more, or are no targets any more.</param>
    public void CheckCulling(HashSet<int> targets, HashSet<int> all, HashSet<int> inside, HashSet<int> outside)
    {
        FrustumCulling(targets);
        all.Clear();
        inside.Clear();
        outside.Clear();
        foreach (int id in seenEntities)
        {
            all.Add(id);
        }

        foreach (int id in insideEntities)
        {
            inside.Add(id);
        }

        foreach (int id in outsideEntities)
        {
            outside.Add(id);
        }

        insideEntities.Clear();
        outsideEntities.Clear();
    }

    /// <summary>Null where the place is unknown: then nothing changes.</summary>
    protected virtual bool? IsSeen(int id, in Frustum view) => transforms.TryGetValue(id, out Vector3 position) ? Contains(view, position) : null;

    protected static bool Contains(in Frustum view, Vector3 point) =>
        Plane.DotCoordinate(view.Left, point) > 0 && Plane.DotCoordinate(view.Right, point) > 0
        && Plane.DotCoordinate(view.Bottom, point) > 0 && Plane.DotCoordinate(view.Top, point) > 0
        && Plane.DotCoordinate(view.Near, point) > 0 && Plane.DotCoordinate(view.Far, point) > 0;

    private void FrustumCulling(HashSet<int> targets)
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }

        Vector3 eye = camera.Transform.Position - (camera.Transform.Forward * StepBack);
        Frustum view = Frustum.FromPose(eye, camera.Transform.Rotation, camera.FieldOfView + WiderView, camera.Aspect, camera.Near, Far);
        for (int i = seenEntities.Count - 1; i >= 0; i--)
        {
            if (!targets.Contains(seenEntities[i]))
            {
                outsideEntities.Add(seenEntities[i]);
                seenEntities.RemoveAt(i);
            }
        }

        foreach (int id in targets)
        {
            bool wasSeen = seenEntities.Contains(id);
            bool isSeen = IsSeen(id, view) ?? wasSeen;
            if (isSeen && !wasSeen)
            {
                seenEntities.Add(id);
                insideEntities.Add(id);
            }
            else if (wasSeen && !isSeen)
            {
                seenEntities.Remove(id);
                outsideEntities.Add(id);
            }
        }
    }
}
