using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <content>Skid marks on the road, tracks in what gives way.</content>
public partial class VehicleVFX
{
    /// <summary>Metres; from farther away nobody sees a track.</summary>
    private const float TrailDistance = 130;

    /// <summary>Original of the black marks on asphalt.</summary>
    public GroundPrint? TrailRef;

    /// <summary>Original of the tracks in sand and gravel.</summary>
    public GroundPrint? TrackRef;

    private readonly Queue<GroundPrint> _trailPool = [];
    private readonly Queue<GroundPrint> _trackPool = [];
    private SceneObject? ParentForEffects;

    private static SceneObject? s_effectsHolder;

    public static SceneObject EffectsHolder => s_effectsHolder ? s_effectsHolder : s_effectsHolder = new SceneObject("Effects Holder");

    /// <summary>No line may lead from where a car was to where it is set.</summary>
    public void ResetAllTrails()
    {
        for (int i = 0; i < MostWheels; i++)
        {
            Free(ref _wheels[i]);
        }
    }

    private static bool IsNearCamera(ICar car) =>
        Camera.Main is { } camera && Vector3.DistanceSquared(camera.Transform.Position, car.LogicTransform.Position) < TrailDistance * TrailDistance;

    private void PrepareTrails(ICar car)
    {
        TrailRef.OrNone()?.SceneObject.SetActive(false);
        TrackRef.OrNone()?.SceneObject.SetActive(false);
        ParentForEffects = new SceneObject($"Effects for {car.Name}");
        ParentForEffects.Transform.SetParent(EffectsHolder.Transform);
    }

    private void DropTrails()
    {
        Destroy(ParentForEffects);
        ParentForEffects = null;
        _trailPool.Clear();
        _trackPool.Clear();
        Array.Clear(_wheels);
    }

    private void UpdateTrail(ICar car, IWheel wheel, int index, bool isNear)
    {
        ref WheelState state = ref _wheels[index];
        GroundPrint? original = null;
        float strength = 0;
        if (isNear && Touches(wheel) && wheel.GroundConfig is { } ground)
        {
            if (ground.GroundType is GroundType.Asphalt or GroundType.Asphalt_Smoke)
            {
                original = wheel.HasForwardSlip || wheel.HasSideSlip ? TrailRef : null;
                strength = Math.Clamp(MathF.Max(wheel.ForwardSlipNormalized, wheel.SidewaysSlipNormalized) * 0.5f, 0.4f, 1);
            }
            else if (ground.TrackStrength > 0 && (index >= 2 || car.IsPlayerVehicle))
            {
                // Rear wheels roll in the tracks of the front ones, which is why others' cars do without.
                original = TrackRef;
                strength = ground.TrackStrength * (0.7f + Math.Clamp(wheel.SidewaysSlipNormalized * 0.3f, 0, 0.3f));
            }
        }

        if (!ReferenceEquals(original, state.Original))
        {
            Free(ref state);
            state.Original = original;
            state.Trail = original ? GetTrail(original, wheel) : null;
        }

        state.Trail?.Add(wheel.GetHit.Point, wheel.GetHit.Normal, strength);
    }

    private GroundPrint GetTrail(GroundPrint original, IWheel wheel)
    {
        Queue<GroundPrint> pool = PoolOf(original);
        if (!pool.TryDequeue(out GroundPrint? trail) || !trail)
        {
            trail = SceneObject.Instantiate(original, ParentForEffects!.Transform);
        }

        trail.SceneObject.SetActive(true);
        trail.Clear();
        trail.Width = original.Width * wheel.SeenWidth;
        return trail;
    }

    private Queue<GroundPrint> PoolOf(GroundPrint original) => ReferenceEquals(original, TrailRef) ? _trailPool : _trackPool;

    private void Free(ref WheelState state)
    {
        if (state.Trail is { } trail && trail && state.Original is { } original)
        {
            Fade(trail, PoolOf(original)).Forget();
        }

        state.Trail = state.Original = null;
    }

    /// <summary>It stays where it is until it has faded; only then may another wheel draw with it.</summary>
    private static async GameTask Fade(GroundPrint trail, Queue<GroundPrint> pool)
    {
        await GameTask.Delay(trail.FadeSeconds);
        if (trail)
        {
            trail.Clear();
            trail.SceneObject.SetActive(false);
            pool.Enqueue(trail);
        }
    }
}
