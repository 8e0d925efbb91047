using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.Settings;

namespace Tovan.Stage.Scenes;

/// <summary>The desert as players see it in a match at each level of the graphics settings: F7 is the lowest, F12 the highest.</summary>
public sealed class GraphicsLevels : StageScene
{
    public override void Build()
    {
        new Drive().Build();
        AssetsManager assets = new();
        DeviceInfoManager device = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new ModuleSettings()).RegisterModule(device);
        assets.SetDefaultPackage("Stage");
        Begin(device).Forget();
    }

    private static async GameTask Begin(DeviceInfoManager device)
    {
        await Kernel.Inst.RunAsync();
        await device.CheckPerformance();
        Kernel.Event.Invoke(EventName.LEAVE_MAIN_SCENE);
        device.SetAutoGraphicsLevel(false);
        new SceneObject("Chooser").AddComponent<LevelChooser>();
    }

    /// <summary>Changes the level in play and notes what the picture takes.</summary>
    private sealed class LevelChooser : Component
    {
        private const int SettlingFrames = 20;
        private const int MeasuredFrames = 40;

        private int _frames;
        private TimeSpan _processor;

        protected override void OnFrame()
        {
            foreach (EGraphicsLevel level in Enum.GetValues<EGraphicsLevel>())
            {
                if (Keys.IsPressed($"f{7 + (int)level}"))
                {
                    ChosenGraphics.Set(level);
                    _frames = 0;
                }
            }

            // New levels bring shaders that are built first. Without a graphics card all the work is the processor's, whoever else uses it.
            if (++_frames == SettlingFrames)
            {
                _processor = Environment.CpuUsage.TotalTime;
            }
            else if (_frames == SettlingFrames + MeasuredFrames)
            {
                double milliseconds = (Environment.CpuUsage.TotalTime - _processor).TotalMilliseconds / MeasuredFrames;
                Log.Info($"{Quality.Current.Name}: {PictureCounters.DrawCalls} calls, {PictureCounters.Triangles} triangles, {PictureCounters.Milliseconds:0} ms, {milliseconds:0} ms of the processors");
            }
        }
    }
}
