using System.Numerics;
using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>What one car's wheels raise from one kind of ground: for each wheel a set for rolling and one for sliding.</summary>
internal sealed class GroundSprays(GroundConfig ground)
{
    private readonly Spray[]?[] _rolling = new Spray[]?[VehicleVFX.MostWheels];
    private readonly Spray[]?[] _sliding = new Spray[]?[VehicleVFX.MostWheels];
    private SceneObject? _holder;

    public GroundConfig Ground => ground;

    public void Prepare(int wheel)
    {
        _sliding[wheel] ??= Make(ground.SlipParticles, "_Slip");
        _rolling[wheel] ??= Make(ground.IdleParticles, "_Idle");
    }

    public ReadOnlySpan<Spray> Rolling(int wheel) => _rolling[wheel];

    public ReadOnlySpan<Spray> Sliding(int wheel) => _sliding[wheel];

    public void Silence(int wheel)
    {
        foreach (Spray spray in Rolling(wheel))
        {
            spray.Silence();
        }

        foreach (Spray spray in Sliding(wheel))
        {
            spray.Silence();
        }
    }

    /// <summary>All that a sliding wheel would throw in a second, at once and away from the car.</summary>
    /// <param name="outward">Level.</param>
    /// <param name="dragged">Metres a second.</param>
    /// <param name="strength">0 to 1.</param>
    public void Burst(int wheel, Vector3 point, Vector3 outward, Vector3 dragged, float strength)
    {
        foreach (Spray spray in Sliding(wheel))
        {
            spray.Burst(point, outward, dragged, strength);
        }
    }

    public void Destroy() => EngineObject.Destroy(_holder);

    private Spray[] Make(GroundConfig.ParticleConfig[] configs, string suffix)
    {
        List<Spray> sprays = [];
        foreach (GroundConfig.ParticleConfig config in configs)
        {
            if (!config.ParticleTemplate)
            {
                Kernel.Log.Error("GroundDetection {0} 粒子系统丢失，请检查", ground.GroundType);
                continue;
            }

            if (!_holder)
            {
                _holder = new SceneObject(ground.GroundType.ToString());
                _holder.Transform.SetParent(GroundDetection.Instance?.Transform);
            }

            SceneObject made = config.ParticleTemplate.Instantiate(_holder.Transform);
            made.Name = made.Name.Replace("(Clone)", suffix, StringComparison.Ordinal);
            ParticleEmitter emitter = made.GetComponent<ParticleEmitter>()!;
            Kernel.Event.Invoke(new ParticleSystemSpawn(emitter));
            emitter.Rate = 0;
            sprays.Add(new Spray(emitter, config));
        }

        return [.. sprays];
    }

    /// <summary>One emitter and how it follows the car's speed.</summary>
    public sealed class Spray(ParticleEmitter emitter, GroundConfig.ParticleConfig config)
    {
        private readonly float _sizeMin = emitter.SizeMin;
        private readonly float _sizeMax = emitter.SizeMax;

        public ParticleEmitter Emitter => emitter;

        public GroundConfig.ParticleConfig Config => config;

        /// <summary>Degrees, as its template has it; only the heading follows the wheel.</summary>
        public Vector3 Tilt { get; } = emitter.Transform.EulerAngles;

        public void SetSize(float factor)
        {
            factor = Math.Clamp(factor, config.MinMaxScale.X, MathF.Max(config.MinMaxScale.X, config.MinMaxScale.Y));
            emitter.SizeMin = _sizeMin * factor;
            emitter.SizeMax = _sizeMax * factor;
        }

        public void Burst(Vector3 point, Vector3 outward, Vector3 dragged, float strength)
        {
            if (!emitter)
            {
                return;
            }

            (float speed, float spread) = (emitter.Speed, emitter.Spread);
            SetSize(config.MinMaxScale.Y * (0.6f + (0.4f * strength)));
            emitter.Transform.SetPose(point, Rotations.LookRotation(outward + (Vector3.UnitY * 0.5f), Vector3.UnitY));
            (emitter.Speed, emitter.Spread) = (3 + (4 * strength), 35);
            emitter.Emit((int)(6 + (14 * strength)), dragged);
            (emitter.Speed, emitter.Spread) = (speed, spread);
        }

        public void Silence()
        {
            if (emitter)
            {
                emitter.Rate = 0;
            }
        }
    }
}
