using Tovan.Engine.Picture;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>All that one graphics level switches in one kind of scene. Distances and lengths are metres.</summary>
public sealed class DeviceGraphicsConfig
{
    public bool supportsHDR { get; set; }

    public RenderScaleLevel renderScaleLevel { get; set; }

    public TemporalAAQuality temporalAAQuality { get; set; }

    public TemporalAASharpness taaSharpness { get; set; }

    public bool poisonEffect { get; set; }

    public VehicleVFX vehicleVFX { get; set; }

    public EGlobalVolumeLevel globalVolumeLevel { get; set; }

    public int lodBias { get; set; }

    public float lodScale { get; set; }

    public int selfCarLodBias { get; set; }

    /// <summary>Below 0 the distance decides.</summary>
    public int selfCarFixedLod { get; set; } = -1;

    public int selfCarFixedLodCollider { get; set; } = 1;

    public int otherCarLodBias { get; set; }

    /// <summary>Below 0 there is no limit.</summary>
    public int otherCarMaxLod { get; set; } = -1;

    public int otherCarFixedLodCollider { get; set; } = 3;

    public RadialBlur radialBlur { get; set; }

    public DynamicCamera dynamicCamera { get; set; }

    /// <summary>Carried along; the grade's own limits decide.</summary>
    public EFrameRateLevel frameRateLevel { get; set; }

    /// <summary>Takes the place of the scene's own grading.</summary>
    public VolumeProfile? lowVolumeProfile { get; set; }

    public bool enableTireTrack { get; set; }

    public float tireTrackLength { get; set; }

    public bool enableDrawGrass { get; set; }

    public float grassSparseNearDistance { get; set; }

    public float grassSparseFarDistance { get; set; }

    public float maxDrawGrassDistance { get; set; }

    /// <summary>For each particle system of the cars' effects.</summary>
    public int maxParticleCount { get; set; } = 1000;
}
