using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What the music tells of the match.</summary>
public static class AudioEffect
{
    /// <summary>The storm is in the music.</summary>
    public static class PoisonCircle
    {
        private const string Outside = "Outside the safe zone";

        private static readonly string[] s_music = ["event:/BGM/explore_bgm", "event:/BGM/finalpk_bgm", "event:/BGM/pk_bgm"];

        public static void Enable() => Set(true);

        public static void Disable() => Set(false);

        private static void Set(bool isOn)
        {
            foreach (string path in s_music)
            {
                if (Kernel.Inst.GetModule<IAudioManager>() is { } audio && audio.GetBackGroundInstance(path, out var music))
                {
                    music!.SetParameter(Outside, isOn ? 1 : 0);
                }
            }
        }
    }
}
