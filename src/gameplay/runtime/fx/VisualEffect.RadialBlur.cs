using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

public static partial class VisualEffect
{
    /// <summary>Speed smears the edges of the picture, in two strengths.</summary>
    public static class RadialBlur
    {
        private const string Name = "RadialBlur";
        private const string location = "Assets/Vantorra/BundleResources/VFX/RadialBlur.asset";

        private static readonly int s_intensity = Material.PropertyId("_Intensity");
        private static readonly int s_radius = Material.PropertyId("_Radius");
        private static readonly int s_center = Material.PropertyId("_Center");

        /// <summary>0 while it is off.</summary>
        private static int _blurLevel;

        private static float Strongest => _blurLevel switch
        {
            2 => 4,
            1 => 2.5f,
            _ => 1.5f,
        };

        public static void Enable1() => Enable(1);

        public static void Enable2() => Enable(2);

        public static void Enable(int level)
        {
            Kernel.Log.Info($"Enable RadialBlur : {level}");
            _blurLevel = level;
            Update(0);
        }

        public static void Disable()
        {
            if (_blurLevel != 0)
            {
                Kernel.Log.Info("Disable RadialBlur");
                _blurLevel = 0;
            }

            Remove(Name);
        }

        /// <param name="f">How fast the car goes, 0 to 1.</param>
        public static void Update(float f)
        {
            if (_blurLevel == 0 || FindOrAdd(Name, location) is not { } feature)
            {
                return;
            }

            float intensity = MathEx.Clamp01(f) * Strongest;
            feature.IsActive = intensity > 0;
            feature.Material.SetFloat(s_intensity, intensity);
            feature.Material.SetFloat(s_radius, 0.1f);
            feature.Material.SetVector(s_center, new Vector4(0.5f, 0.5f, 0, 0));
        }
    }
}
