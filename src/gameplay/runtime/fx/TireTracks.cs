using SceneToolkit;
using SceneToolkit.Vantorra;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.DeviceInfo;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Gives free roam its tyre tracks, as long as the graphics settings want them.</summary>
internal sealed class TireTracks : IMatchService
{
    private const string Template = "Assets/Vantorra/BundleResources/Common/Global/TireTrackSystem.prefab";

    private SceneObject? _system;

    public void OnStartGame(PlayManager match)
    {
        if (match is FreeRoam.PlayManager && Global.SingletonNullable)
        {
            GraphicsChoices.TireTracks.Changed += Choose;
        }
    }

    public void OnGameExit(PlayManager match)
    {
        GraphicsChoices.TireTracks.Changed -= Choose;
        DestroySys();
    }

    private void Choose((bool IsEnabled, float Length) choice)
    {
        if (!choice.IsEnabled)
        {
            DestroySys();
            return;
        }

        if (!_system)
        {
            LoadSys();
        }

        if (choice.Length > 0)
        {
            Global.GetSystem<TireTrackSystem>()?.SetLength(choice.Length);
        }
    }

    private void LoadSys()
    {
        _system = Kernel.Inst.Assets?.InstantiateSync(Template, Global.Singleton.Transform);
        if (_system && _system.GetComponent<TireTrackSystem>() is { } tracks)
        {
            Global.AddSystem(tracks);
            tracks.SetLength((Quality.Number * 2) + 6);
        }
    }

    private void DestroySys()
    {
        if (_system)
        {
            Global.RemoveSystem<TireTrackSystem>();
            EngineObject.Destroy(_system);
        }

        _system = null;
    }
}
