using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>All that one kind of ground does to cars and wheels.</summary>
[ContentRecord]
public sealed class GroundConfig
{
    public string Caption = "";
    public GroundType GroundType;

    /// <summary>Other kinds that differ in nothing.</summary>
    public GroundType[] AlsoFor = [];

    /// <summary>How deep wheels leave their tracks, 0 to 1.</summary>
    public float TrackStrength;

    public ParticleConfig[] IdleParticles = [];
    public ParticleConfig[] SlipParticles = [];
    public bool TemperatureDependent;
    public bool SpeedDependent;
    public bool WheelSlipDependent;
    public float WheelSlipDependentFactor = 1;
    public List<StiffnessPair> WheelStiffnessList = [];

    /// <summary>For tyres that the list does not know.</summary>
    public SurfaceParam SurfaceParamDataMultiplier;

    public CarDownParm CarDownParmData;

    /// <summary>False, with the values for all other tyres, when this kind has none of its own.</summary>
    public bool TryGetWheelStiffnessData(WheelType type, out StiffnessPair stiffness, out CarDownParm carDownParm)
    {
        carDownParm = CarDownParmData;
        foreach (StiffnessPair pair in WheelStiffnessList)
        {
            if (pair.Type == type)
            {
                stiffness = pair;
                return true;
            }
        }

        stiffness = new StiffnessPair { SurfaceParamData = SurfaceParamDataMultiplier };
        return false;
    }

    /// <summary>The values for one kind of tyre.</summary>
    [ContentRecord]
    public struct StiffnessPair
    {
        public WheelType Type;
        public SurfaceParam SurfaceParamData;

        /// <summary>Least and most.</summary>
        public Vector2 VirationPower;

        /// <summary>Least and most.</summary>
        public Vector2 VirationDensity;

        public bool IsViration;
    }

    /// <summary>Dust or spray that a wheel raises.</summary>
    [ContentRecord]
    public sealed class ParticleConfig
    {
        public Template? ParticleTemplate;
        public Vector2 MinMaxScale = new(1, 1.5f);

        /// <summary>km/h at the two ends of the ranges below.</summary>
        public Vector2 CarSpeed = new(0, 120);

        public Vector2 MappingSize = new(0, 1.5f);
        public Vector2 MappingEmissionRate = new(0, 20);
    }
}
