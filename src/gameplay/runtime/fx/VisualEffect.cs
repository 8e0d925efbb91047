namespace Tovan.Vantorra.GamePlay;

/// <summary>Effects over the whole picture.</summary>
public static partial class VisualEffect
{
    /// <summary>The storm's colours.</summary>
    public static partial class PoisonCircle
    {
        public static void Update(float intensity, float x, float z, float radius) => ShowWall(intensity, x, z, radius);

        public static void Disable() => HideWall();

        /// <summary>Darker and paler while it hurts.</summary>
        public static void ColorAdjust(bool enable) => Dim(enable);

        static partial void ShowWall(float intensity, float x, float z, float radius);

        static partial void HideWall();

        static partial void Dim(bool enable);
    }
}
