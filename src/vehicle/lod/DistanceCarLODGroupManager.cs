using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Gives every car of a match its level of detail; the one that the camera follows has rules of its own.</summary>
public sealed class DistanceCarLODGroupManager : IDisposable
{
    /// <summary>Metres that no car drives between two frames.</summary>
    private const float FarthestInAFrame = 30;

    /// <summary>Metres beyond which a car that jumps grows, and does not stand there all at once: on open land that catches the eye, however small it is.</summary>
    private const float FarAway = 200;

    private const float GrowSeconds = 2.5f;

    private readonly List<DistanceCarLODGroupRuntime> _groups = [];

    public DistanceCarLODGroupManager() => Instance = this;

    /// <summary>The one made last, until it is disposed of.</summary>
    public static DistanceCarLODGroupManager? Instance { get; private set; }

    public int SelfLODBias { get; set; }

    /// <summary>The own car's level at any distance; negative leaves the choice to the distance.</summary>
    public int SelfLODFixed { get; set; }

    public int OtherLODBias { get; set; }

    /// <summary>The coarsest level of others' cars within their range; negative for no limit.</summary>
    public int OtherLODMaxed { get; set; }

    /// <summary>The look of the car that the camera follows: whoever watches another driver sees his car as he does.</summary>
    public CarView? Followed { get; set; }

    public void AddLODGroup(DistanceCarLODGroupRuntime lodGroup)
    {
        if (!_groups.Contains(lodGroup))
        {
            _groups.Add(lodGroup);
        }
    }

    public void RemoveLODGroup(DistanceCarLODGroupRuntime lodGroup) => _groups.Remove(lodGroup);

    /// <summary>Once a frame.</summary>
    public void OnUpdate()
    {
        if (_groups.Count == 0 || Camera.Main is not { } camera)
        {
            return;
        }

        Vector3 eye = camera.Transform.Position;
        for (int i = _groups.Count - 1; i >= 0; i--)
        {
            DistanceCarLODGroupRuntime group = _groups[i];
            Vector3 place = group.Transform.Position;
            bool hasJumped = Vector3.Distance(place, group.LastPlace) > FarthestInAFrame;
            group.LastPlace = place;
            bool isOwn = IsOwn(group);
            group.Growth = hasJumped && !isOwn && Vector3.Distance(eye, place) > FarAway ? 0 : MathF.Min(group.Growth + (Clock.DeltaTime / GrowSeconds), 1);

            // The camera comes after a car that jumps, through a gate or back to the road, only later in the frame: it would be coarse for as long as its fine meshes load.
            if (group.LODCount > 0 && !(hasJumped && group.CurLOD == 0))
            {
                group.Distance = Vector3.Distance(eye, place);
                group.UpdateState(Choose(group, isOwn));
            }
        }
    }

    public void Dispose() => Instance = null;

    private bool IsOwn(DistanceCarLODGroupRuntime group) => group.IsSelf || (Followed && group.SceneObject == Followed.SceneObject);

    private int Choose(DistanceCarLODGroupRuntime group, bool isOwn)
    {
        int last = group.LODCount - 1;
        for (int i = 0; i <= last; i++)
        {
            if (group.Distance < group.lods[i].distanceFromCamera)
            {
                int other = i + OtherLODBias;
                int level = !isOwn ? (OtherLODMaxed >= 0 ? Math.Clamp(other, 0, OtherLODMaxed) : other)
                    : SelfLODFixed >= 0 ? SelfLODFixed : i + SelfLODBias;
                return Math.Clamp(level, 0, last);
            }
        }

        return last;
    }
}
